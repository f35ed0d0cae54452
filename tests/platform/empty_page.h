// An empty page on a screen of 768 x 1536 pixels: world coordinates are pixels from the centre. Destroys all its
// scenes.
#pragma once
#include "platform/base/frame.h"
#include "platform/objects/scenes.h"
#include "platform/types/types.h"
#include "platform/ui/canvas.h"
#include "platform/ui/pointers.h"

struct EmptyPage {
    Object* root;

    EmptyPage() {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeUi});
        const Frame later(1, 1);  // a tap of the previous test mustn't count as the first half of a double tap
        TheScreen().SetPixels({768, 1536});
        root = &Object::Make("page");
        root->Add<Canvas>();
    }
    EmptyPage(const EmptyPage&) = delete;
    ~EmptyPage() { Clear(); }

    // For tests whose own members must outlive the objects: call it before they are destroyed.
    static void Clear() {
        ThePointers().CancelAll();
        while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
    }
};
