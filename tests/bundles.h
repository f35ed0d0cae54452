// Content with bundles that depend on each other: a needs b and c, b needs a and one that doesn't exist. The file of e
// is missing.
#pragma once
#include <doctest/doctest.h>
#include <fmt/format.h>

#include <chrono>
#include <string>
#include <thread>

#include "platform/base/frame.h"
#include "platform/content/content.h"
#include "tests/temporary_folder.h"

// Writes a small set of archives for tests and helps to wait for tasks. The constructor packs each
// bundle in memory, stores it in Main.zip and describes it in a JSON list; a test can then call
// `Open` and pass tasks to `Wait`. `folder` is declared before `content`, so it is destroyed after
// it.
struct Bundles {
    TemporaryFolder folder;
    pond::Content content;

    Bundles() {
        pond::ZipWriter(folder.path / "Application.zip").AddBuffer("nothing", "");
        pond::ZipWriter main(folder.path / "Main.zip");
        // Level 0 stores the bundles as they are, since a pack inside another can only be opened
        // in place without compression.
        main.SetCompressLevel(0);
        std::string files;
        for (const auto& [name, needed] : {std::pair("a", R"("b.bundle","c.bundle")"),
                                           {"b", R"("a.bundle","gone.bundle")"},
                                           {"c", ""},
                                           {"d", ""},
                                           {"e", ""}}) {
            pond::ZipWriter bundle;
            bundle.SetCompressLevel(0);
            // Longer than the reader's piece of 65,536 bytes, so unpacking it takes more than one.
            bundle.AddBuffer(fmt::format("Assets/{}", name), std::string(100'000, *name));
            const std::string data = bundle.FinalizeArchiveInMemory().value();
            if (*name != 'e') main.AddBuffer(fmt::format("assets/assetpack/{}.bundle", name), data);
            files += fmt::format(
                R"({0}{{"n":"{1}.bundle","v":5,"c":["Assets/{1}","Assets/{1}.scene","Assets/missing_{1}"],"d":[{2}]}})",
                files.empty() ? "" : ",", name, needed);
        }
        main.AddBuffer("assets/assetpack/__info.json",
                       fmt::format(R"({{"Version":12,"FilesInfo":[{}],"GroupsInfo":[{{"n":"all"}}]}})", files));
    }
    void Open() { REQUIRE(content.Open(folder.path)); }
    static void WaitForThreads() {
        while (pond::ExternalWork::IsPending()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            pond::RunFrame();
        }
    }
    template <class T>
    static T Wait(const pond::Task<T>& task) {
        WaitForThreads();
        // Stops the test if the task is still unfinished although no external work is pending,
        // before its result is read.
        REQUIRE(task.IsDone());
        return task.Result();
    }
};
