// A screen of 768 x 1536 pixels with an empty page: world points are pixels from the middle. All scenes go with it.
#pragma once
#include "platform/objects/scenes.h"
#include "platform/types/types.h"
#include "platform/ui/canvas.h"
#include "platform/ui/pointers.h"

struct EmptyPage {
    Object* root;

    EmptyPage() {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeUi});
        TheScreen().SetPixels({768, 1536});
        root = &Object::Make("page");
        root->Add<Canvas>();
    }
    EmptyPage(const EmptyPage&) = delete;
    ~EmptyPage() { Clear(); }

    // For who has something that the objects need until then.
    static void Clear() {
        ThePointers().CancelAll();
        while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
    }
};
