// An empty page on a screen of 768 x 1536 pixels: world coordinates are pixels from the centre. Destroys all its
// scenes.
#pragma once
#include "platform/base/frame.h"
#include "platform/objects/scenes.h"
#include "platform/types/types.h"
#include "platform/ui/canvas.h"
#include "platform/ui/pointers.h"

struct EmptyPage {
    pond::Object* root;

    EmptyPage() {
        pond::DescribeTypes({pond::DescribeBase, pond::DescribeObjects, pond::DescribeUi});
        const pond::Frame later(1, 1);  // a tap of the previous test mustn't count as the first half of a double tap
        pond::TheScreen().SetPixels({768, 1536});
        root = &pond::Object::Make("page");
        root->Add<pond::Canvas>();
    }
    EmptyPage(const EmptyPage&) = delete;
    ~EmptyPage() { Clear(); }

    // For tests whose own members must outlive the objects: call it before they are destroyed.
    static void Clear() {
        pond::ThePointers().CancelAll();
        while (!pond::TheScenes().Loaded().empty()) Destroy(*pond::TheScenes().Loaded().back());
    }
};
