/*
 * Tests that archives are written, read back, nested, extracted and refused as they should be,
 * first with ZipWriter and ZipReader, then with ZipPack on top. Most cases make an archive in
 * memory with Packed, or as a file in a temporary folder, and read its entries by name or by
 * number. Failures are checked by their results and often by the lines that an Errors object
 * collects while it exists. The last cases read one pack from several threads and extract one as a
 * Task while frames are run.
 */
#include "platform/zip/zip.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include <chrono>
#include <thread>

#include "platform/base/frame.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/zip/zip_pack.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace pond;

namespace {

// Entries keep the order of the list, so tests can use their positions as ids. A name that ends
// with a slash makes a folder.
std::string Packed(std::initializer_list<std::pair<std::string, std::string>> entries, int level = -1) {
    ZipWriter writer;
    writer.SetCompressLevel(level);
    for (auto& [name, bytes] : entries) CHECK(writer.AddBuffer(name, bytes));
    return writer.FinalizeArchiveInMemory().value();
}

// This is only a view: the string has to live as long as a reader that was opened with it.
std::span<const std::byte> Bytes(const std::string& text) { return std::as_bytes(std::span(text)); }

}  // namespace

TEST_CASE("an archive returns its entries unchanged, at every compression level") {
    std::string noise(100'000, 'a');
    // Two of three characters remain an a, so there is something to compress, but the content
    // isn't uniform.
    for (size_t i = 0; i < noise.size(); i += 3) noise[i] = char(i * i >> 5);
    for (int level : {-1, 0, 1, 9}) {
        CAPTURE(level);
        std::string bytes =
            Packed({{"a.txt", "hello"}, {"folder/", ""}, {"folder/noise", noise}, {"empty", ""}}, level);
        ZipReader reader;
        REQUIRE(reader.OpenBuffer(Bytes(bytes)));
        CHECK(reader.GetNumberEntries() == 4);
        // The folder is an entry but not a file.
        CHECK(reader.GetNumberFiles() == 3);
        auto found = reader.LocateEntry("FOLDER/Noise");
        REQUIRE(found);
        // Level 0 stores the bytes as they are, which is what makes reading a nested archive in
        // place possible below.
        CHECK(found->compression == (level == 0 ? CompressionMethod::Store : CompressionMethod::Deflate));
        CHECK(reader.ReadEntry(found->id) == noise);
        CHECK_FALSE(reader.LocateEntry("FOLDER/Noise", false));
        // The buffer may be larger than the entry, whose 5 bytes are then at its beginning.
        std::vector<std::byte> larger(8);
        CHECK(reader.ReadEntryToMemory(0, larger));
        CHECK(std::memcmp(larger.data(), "hello", 5) == 0);
        // The same input must give the same bytes, so nothing such as the current time may get
        // into an archive.
        CHECK(bytes == Packed({{"a.txt", "hello"}, {"folder/", ""}, {"folder/noise", noise}, {"empty", ""}}, level));
    }
}

TEST_CASE("archives within an archive file are read in place, also two levels deep") {
    TemporaryFolder folder;
    std::string inner = Packed({{"deepest", "treasure"}}, 0);
    std::string middle = Packed({{"other", "x"}, {"inner.zip", inner}}, 0);
    {
        // The file is completed when the writer goes out of scope, so the block must end before
        // the archive is opened.
        ZipWriter writer(folder.path / "outer.zip");
        writer.SetCompressLevel(0);
        CHECK(writer.AddBuffer("middle.zip", middle));
        // The level applies to what is added from now on, so one archive can contain both stored
        // and compressed entries.
        writer.SetCompressLevel(9);
        CHECK(writer.AddBuffer("packed.zip", std::string(inner)));
    }
    std::unique_ptr<ZipReader> second;
    {
        ZipReader first;
        REQUIRE(first.OpenFile(folder.path / "outer.zip"));
        second = first.CreateReaderFromStoredZipFile(0);
        Errors errors;
        CHECK_FALSE(first.CreateReaderFromStoredZipFile(1));  // compressed
        CHECK(errors.lines.size() == 1);
    }
    REQUIRE(second);  // independent of the outer archive
    // The data of the deepest archive begins at an offset within an archive that itself begins at
    // an offset in the file, so both have to be added up.
    auto third = second->CreateReaderFromStoredZipFile(second->LocateEntry("inner.zip")->id);
    REQUIRE(third);
    CHECK(third->ReadEntry(0) == "treasure");

    ZipReader memory;
    REQUIRE(memory.OpenBuffer(Bytes(middle)));
    Errors errors;
    // This entry is stored, so compression isn't the obstacle. An archive in memory has no file
    // that the new reader could open.
    CHECK_FALSE(memory.CreateReaderFromStoredZipFile(1));
    CHECK(errors.lines == std::vector<std::string>{"Parent zip file path is null or empty"});
}

TEST_CASE("an entry can be compressed better than Deflate could") {
    constexpr const char* bzip2 =
        "UEsDBC4AAAAMAAAAIQCbU2ngLwAAAEANAwABAAAAYUJaaDkxQVkmU1nrvNMYAAGKBQCABCAAAAggADDMBSmnGCFsBC8XckU4UJDrvNMYUEsB"
        "Ai4DLgAAAAwAAAAhAJtTaeAvAAAAQA0DAAEAAAAAAAAAAAAAAIABAAAAAGFQSwUGAAAAAAEAAQAvAAAATgAAAAAA";
    const std::string bytes = digests::FromBase64(bzip2).value();
    ZipReader reader;
    REQUIRE(reader.OpenBuffer(Bytes(bytes)));
    // If the entry can't be read, the size is 0 and the check fails without an exception.
    CHECK(reader.ReadEntry(0).value_or("").size() == 200'000);
}

TEST_CASE("a damaged entry is an error, whether compressed or not") {
    for (int level : {0, 9}) {
        std::string bytes = Packed({{"a", std::string(500, 'x') + "needle" + std::string(500, 'y')}}, level);
        // Stored, the first byte of the needle is changed. Compressed, the data follows a header
        // of 30 bytes and a name of one byte, so 33 is within it.
        bytes[level == 0 ? bytes.find("needle") : 33] ^= 0x55;
        ZipReader reader;
        // Opening still succeeds, because the damage is in the data and not in the directory at
        // the end of the archive.
        REQUIRE(reader.OpenBuffer(Bytes(bytes)));
        Errors errors;
        // Exactly the size of the entry, 500 + 6 + 500, so a failure can't come from a lack of
        // room.
        std::vector<std::byte> exact(1006);
        CHECK_FALSE(reader.ReadEntryToMemory(0, exact));
        CHECK_FALSE(reader.ReadEntry(0));
        CHECK(errors.lines.size() == 2);
    }
}

TEST_CASE("all entries are extracted with their folders, but never outside of the target") {
    TemporaryFolder folder;
    std::string good = Packed({{"a", "1"}, {"b/", ""}, {"c/d/e", "2"}});
    ZipReader reader;
    REQUIRE(reader.OpenBuffer(Bytes(good)));
    CHECK(reader.SaveAll(folder.path / "out"));
    // The folder doesn't add to the progress.
    CHECK(reader.Progress() == 2);
    // The folders c and c/d have no entries of their own and are created for the file.
    CHECK(files::Read(folder.path / "out/c/d/e") == "2");
    CHECK(std::filesystem::is_directory(folder.path / "out/b"));

    // A name can leave the target directly, after first going down, or by being absolute.
    for (const char* name : {"../evil", "x/../../evil", "/tmp/evil"}) {
        std::string bad = Packed({{"fine", "1"}, {name, "2"}});
        REQUIRE(reader.OpenBuffer(Bytes(bad)));
        Errors errors;
        CHECK_FALSE(reader.SaveAll(folder.path / "bad"));
        CHECK(errors.lines.size() == 1);
        // Not even the harmless first entry is written, so the names must be checked before the
        // extraction begins.
        CHECK_FALSE(std::filesystem::exists(folder.path / "bad"));
    }

    // The method is stored twice, 8 bytes into the local header and 10 bytes into the entry of the
    // directory. Both are changed, so that they still agree.
    good[good.find("PK\3\4") + 8] = good[good.find("PK\1\2") + 10] = 97;  // an unknown compression method
    REQUIRE(reader.OpenBuffer(Bytes(good)));
    const Errors errors;
    CHECK_FALSE(reader.SaveAll(folder.path / "incomplete"));
}

TEST_CASE("whatever can't be opened, written or added twice is an error") {
    TemporaryFolder folder;
    Errors errors;
    ZipReader reader;
    CHECK_FALSE(reader.OpenFile(folder.path / "none.zip"));
    CHECK(errors.lines.back() ==
          fmt::format("[FileOpenFailed] Unable to open zip file '{}'", (folder.path / "none.zip").string()));
    // A reader whose opening failed can still be asked: it answers 0 and logs an error.
    CHECK(reader.GetNumberEntries() == 0);
    CHECK(errors.lines.back() == "Reader is not created");
    CHECK_FALSE(reader.OpenBuffer(Bytes("no archive at all, whatever its name says")));

    ZipWriter writer;
    CHECK_FALSE(writer.AddFile(folder.path / "none", "none"));
    // The file that couldn't be added leaves the writer usable.
    REQUIRE(writer.FinalizeArchiveInMemory());  // empty, but valid
    CHECK_FALSE(writer.FinalizeArchiveInMemory());
    CHECK(errors.lines.back() == "ZipWriter: Memory archive is already finalized!");
    {
        // What was written to memory is lost if nobody fetches it, hence the error. A writer to a
        // file completes it by itself, as the empty archive below shows.
        ZipWriter forgotten;
    }
    CHECK(errors.lines.back() == "ZipWriter: Memory archive is not finalized!");

    {
        ZipWriter empty(folder.path / "empty.zip");
    }
    CHECK(reader.OpenFile(folder.path / "empty.zip"));
}

TEST_CASE("a pack finds files in any letter case, and the first of two equal names") {
    const std::string inner = Packed({{"Deep", "treasure"}}, 0);
    TemporaryFolder folder;
    {
        ZipWriter writer(folder.path / "outer.zip");
        writer.SetCompressLevel(0);
        // The first pair is spelled out to give the list its type, the others follow it.
        for (const auto& [name, bytes] :
             {std::pair<const char*, std::string>{"z", ""}, {"A", "1"}, {"b/", ""}, {"Inner.zip", inner}})
            writer.AddBuffer(name, bytes);
    }
    Errors errors;
    std::shared_ptr<const ZipPack> pack = ZipPack::OpenFromPath(folder.path / "outer.zip");
    REQUIRE(pack);
    // Names keep their spelling and order, and folders are left out.
    CHECK(pack->EntriesNames() == std::vector<std::string>{"z", "A", "Inner.zip"});
    CHECK(pack->GetEntryData("a") == "1");
    // An empty file is found and gives an empty text, whereas a folder gives nothing.
    CHECK(pack->GetEntryData("Z") == "");
    CHECK_FALSE(pack->GetEntryData("b/"));
    // Asking for a missing name is no error, as the next check shows, but a file that isn't an
    // archive fails too.
    CHECK_FALSE(pack->OpenFromUncompressedZipPack("none.zip"));
    CHECK(errors.lines.empty());
    CHECK_FALSE(pack->OpenFromUncompressedZipPack("a"));  // not an archive

    // The file is replaced, as after a build of the content.
    ZipWriter(folder.path / "other.zip").AddBuffer("other", "1");
    std::filesystem::rename(folder.path / "other.zip", folder.path / "outer.zip");
    // The path now leads to an archive without this entry. It is found only if the pack goes on
    // reading the file that it had opened.
    const auto second = pack->OpenFromUncompressedZipPack("inner.ZIP");
    // The inner pack has to keep alive whatever it needs of the outer one.
    pack.reset();
    REQUIRE(second);
    // The path is the name as stored in the archive, not as it was asked for.
    CHECK(second->Path() == "Inner.zip");
    CHECK(second->GetEntryData("deep") == "treasure");

    errors.lines.clear();
    const auto twice = ZipPack::OpenFromMemory("twice", Packed({{"x", "first"}, {"X", "second"}}));
    CHECK(twice->GetEntryData("X") == "first");
    CHECK(errors.lines == std::vector<std::string>{"Duplicate entry 'X' was found in archive 'twice'"});
    // With false the letter case matters, so the two names are different and there is no
    // duplicate.
    const auto both = ZipPack::OpenFromMemory("both", Packed({{"x", "first"}, {"X", "second"}}), false);
    CHECK((both->GetEntryData("x") == "first" && both->GetEntryData("X") == "second"));
    const std::string lost = (folder.path / "none.zip").string();
    CHECK_FALSE(ZipPack::OpenFromPath(lost));
    CHECK(errors.lines.back() == fmt::format("Can't find zip archive at path: '{}'!", lost));
    // The directory of an archive is at its end, so the first half alone can't be opened.
    CHECK_FALSE(ZipPack::OpenFromMemory("cut off", inner.substr(0, inner.size() / 2)));
}

TEST_CASE("several threads can read a pack at once") {
    TemporaryFolder folder;
    const std::string noise(300'000, 'x');
    {
        ZipWriter writer(folder.path / "outer.zip");
        writer.SetCompressLevel(0);
        // The contents differ only in their last character, so data mixed up between two threads
        // would be noticed.
        writer.AddBuffer("inner.zip", Packed({{"a", noise + "a"}, {"b", noise + "b"}}, 9));
    }
    const auto pack = ZipPack::OpenFromPath(folder.path / "outer.zip")->OpenFromUncompressedZipPack("inner.zip");
    REQUIRE(pack);
    std::atomic<int> good = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < 8; ++i) {
        // The name is copied into the thread, since i changes meanwhile. The rest is captured by
        // reference and lives until the threads are joined.
        threads.emplace_back([&, name = std::string(1, i % 2 ? 'a' : 'b')] {
            // A comparison adds 1 if it holds, so 8 threads with 20 rounds must give 160.
            for (int j = 0; j < 20; ++j) good += pack->GetEntryData(name) == noise + name;
        });
    }
    for (std::thread& thread : threads) thread.join();
    CHECK(good == 160);
}

TEST_CASE("a pack is extracted on a thread, and a file that fails is an error") {
    TemporaryFolder folder;
    const std::shared_ptr<Owner> owner = Make<Owner>();
    const auto extract = [&](std::string archive) {
        float progress = -1;
        const Task<bool> task = ZipPack::ExtractAll(*owner, ZipPack::OpenFromMemory("all", std::move(archive)),
                                                    folder.path / "out", [&](float part) { progress = part; });
        // The first report must come before ExtractAll returns, as no frame has been run yet. The
        // check would also fail for NaN, which 0 / 0 gives if there is nothing to extract.
        CHECK(progress >= 0);
        // The callback writes to a local variable, so the task must be done before this function
        // returns.
        while (!task.IsDone()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            RunFrame();
        }
        return task.Result();
    };
    CHECK(extract(Packed({{"a", "1"}, {"c/d", "2"}})));
    CHECK(files::Read(folder.path / "out/c/d") == "2");
    // An archive without files counts as extracted.
    CHECK(extract(Packed({{"empty/", ""}})));
    std::string damaged = Packed({{"a", "needle"}}, 0);
    // The content no longer matches its checksum, while the directory stays intact, so the pack
    // opens and the extraction has to fail.
    damaged[damaged.find("needle")] = 'N';
    const Errors errors;
    CHECK_FALSE(extract(damaged));
    CHECK_FALSE(extract(Packed({{"../evil", "1"}})));
    // The target is the folder out, so the entry would have ended up right beside it.
    CHECK_FALSE(std::filesystem::exists(folder.path / "evil"));
}
