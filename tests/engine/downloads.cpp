/*
 * Runs the download classes against servers whose answers are fixed in advance, and checks the
 * resulting files, the requested start positions and the reported errors. Most tests use a peer
 * inside the process that hands out a list of answers; a few use a local server to cover real
 * connections. Unfinished data lies in "kit.tmp" beside the target "kit", so tests prepare or
 * inspect that file to control where a download resumes. Tasks advance only while frames run,
 * which is why the tests drive the frames themselves. The last tests cover signed download URLs
 * and the cipher that protects their key.
 */
#include <doctest/doctest.h>

#include <algorithm>

#include "engine/extras/network/coroutine_downloader.h"
#include "engine/extras/network/safe_downloader_queue.h"
#include "engine/updates/cipher.h"
#include "platform/base/frame.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/http/http.h"
#include "platform/outside/environment.h"
#include "tests/local_server.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;

namespace {

// Each digit equals its position, so a wrong offset is visible in the file: the rest from 4 is
// "456789".
const std::string whole = "0123456789";

http::Response Whole(std::string body = whole) { return {.status = 200, .body = std::move(body)}; }
http::Response Rest(size_t from) { return {.status = 206, .body = whole.substr(from)}; }
// The length is announced before the body is shortened, as when a connection breaks. The second
// argument counts bytes of this body, not of the file: Cut(Rest(4), 3) announces 6 bytes and
// delivers "456", so the file then reaches position 7.
http::Response Cut(http::Response response, size_t after) {
    response.headers.emplace_back("Content-Length", fmt::to_string(response.body.size()));
    response.body.resize(after);
    response.problem = http::Problem::Receive;
    response.error = "cut";
    return response;
}
// The body is an error page, which must never end up in the downloaded file.
http::Response Refusal(int status) { return {.status = status, .body = "a page for people"}; }
// Status 416 means that the requested range starts beyond the end. Its Content-Range header still
// tells the size of the whole file, which lets the downloader judge a partial file.
http::Response NothingLeft(int size) {
    return {.status = 416, .headers = {{"Content-Range", fmt::format("bytes */{}", size)}}, .body = "a page"};
}

// Returns the given answers one after the other, repeats the last one, and records the requested start positions.
struct Line : Owner, IUrlProvider {
    std::vector<http::Response> answers;
    // Start positions, each followed by a space: "0 4- " is a request for the whole file and then
    // one from byte 4.
    std::string requested;
    int policies = 0;

    Line() {
        // The handler keeps a plain pointer to this object, so it must be removed before the
        // object is destroyed; ~Downloading() does that.
        http::SetPeer([this](http::Request request) { return Answer(std::move(request)); });
    }
    Task<http::Response> Answer(http::Request request) {
        // A range header has the value "bytes=4-", and cutting 6 characters leaves "4-". Any first
        // header is taken for the range, so a request with another header in front would be
        // recorded wrongly.
        requested += request.headers.empty() ? "0 " : request.headers[0].second.substr(6) + " ";
        // Copied, because the next line may erase the element.
        const http::Response answer = answers.front();
        // The last answer stays in the list, so a single answer serves any number of retries.
        if (answers.size() > 1) answers.erase(answers.begin());
        co_return answer;
    }
    std::string GetUrl(const std::string& path, bool) const override { return "peer://" + path; }
    void UpdatePolicy() override { ++policies; }
};

// The members depend on their order: the downloader needs the line, and the file's location needs
// the folder. Tests use this either as a fixture or as a local object, which gives each table row
// a fresh folder and peer.
struct Downloading {
    TemporaryFolder folder;
    std::shared_ptr<Line> line = Make<Line>();
    // Three retries allow four requests in all, hence the "0 0 0 0 " in the table below.
    std::shared_ptr<SafeDownloader> downloader = Make<SafeDownloader>(line, SafeDownloader::Settings{.maxRetries = 3});
    DownloadInfo file{.url = "kit",
                      .location = folder.path / "kit",
                      .size = 10,
                      .md5 = digests::Hex(digests::Of(digests::Kind::Md5, whole))};

    // Runs before the members are destroyed, while the line that the handler points to still
    // exists.
    ~Downloading() { http::SetPeer({}); }
    template <class T>
    static T Wait(const Task<T>& task) {
        while (!task.IsDone()) {
            // Frame time advances only when no external work is pending. Pauses between retries
            // thus pass in a few frames, without waiting for them in real time.
            RunFrame(ExternalWork::IsPending() ? 0 : 0.2);
            // Leaves other threads time to finish their work between two frames.
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        return task.Result();
    }
};

}  // namespace

TEST_CASE("a download produces the correct file or none, whatever the server does") {
    struct Case {
        const char* name;
        std::vector<http::Response> answers;
        std::string left;  // by an earlier download
        int64_t size;
        bool isComplete;
        std::string requested;  // requested start positions
    };
    // In "interrupted twice", 4 bytes arrive, then 3 of the remaining 6, so the third request
    // starts at 7. In "damaged", "xxxx" is completed with "456789", the MD5 is wrong and
    // everything is loaded again from 0. With a known size, 12 existing bytes are rejected without
    // asking; with an unknown one, the request "12-" is answered with the size 10, and only then
    // does the download start over. A server error discards the partial file, unlike a lost
    // connection.
    const Case cases[] = {
        {"no problem", {Whole()}, "", 10, true, "0 "},
        {"interrupted twice", {Cut(Whole(), 4), Cut(Rest(4), 3), Rest(7)}, "", 10, true, "0 4- 7- "},
        {"the server ignores the requested range", {Whole()}, "0123", 10, true, "4- "},
        {"the partial file is damaged", {Rest(4), Whole()}, "xxxx", 10, true, "4- 0 "},
        {"the partial file is too long", {Whole()}, "0123456789xx", 10, true, "0 "},
        {"the same, and the whole file comes with status 206", {Rest(0)}, "0123456789xx", 10, true, "0 "},
        {"the partial file is complete", {Refusal(500)}, whole, 10, true, ""},
        {"the partial file is complete, but the size is unknown", {NothingLeft(10)}, whole, -1, true, "10- "},
        {"the partial file is too long, and the size is unknown",
         {NothingLeft(10), Whole()},
         "0123456789xx",
         -1,
         true,
         "12- 0 "},
        {"wrong bytes, then the correct ones", {Whole("abcdefghij"), Whole()}, "", 10, true, "0 0 "},
        {"always wrong bytes", {Whole("abcdefghij")}, "", 10, false, "0 0 0 0 "},
        {"too many bytes", {Whole(whole + whole)}, "", 10, false, "0 0 0 0 "},
        {"too few bytes", {Whole("0123")}, "", 10, false, "0 0 0 0 "},
        {"no bytes", {Whole("")}, "", 10, false, "0 0 0 0 "},
        {"not found", {Refusal(404)}, "", 10, false, "0 "},
        {"temporary server error", {Refusal(500), Whole()}, "0123", 10, true, "4- 0 "},
        {"the policy has expired", {Refusal(403), Whole()}, "", 10, true, "0 0 "},
    };
    for (const Case& row : cases) {
        CAPTURE(row.name);
        Downloading d;
        d.line->answers = row.answers;
        d.file.size = row.size;
        // An empty text stands for no partial file at all, so none is written.
        if (!row.left.empty()) REQUIRE(files::Write(d.folder.path / "kit.tmp", row.left));
        const DownloadResult result = d.Wait(d.downloader->Download(d.file));
        CAPTURE(fmt::to_string(fmt::join(result.errors, "; ")));
        CHECK(result.IsComplete() == row.isComplete);
        // A failed download must leave no file under the final name, which reads as "none" here.
        CHECK(files::Read(d.file.location).value_or("none") == (row.isComplete ? whole : "none"));
        CHECK(d.line->requested == row.requested);
        // Each 403 must renew the policy once, and no other status may do so.
        CHECK(d.line->policies == std::ranges::count(row.answers, 403, &http::Response::status));
        // Every answer before the last one stands for a failed attempt, so a row with several
        // answers must report errors even if the download succeeds in the end.
        CHECK(result.errors.empty() == (row.answers.size() == 1 && row.isComplete));
    }
}

TEST_CASE_FIXTURE(Downloading, "an existing file only counts as downloaded if it is correct") {
    line->answers = {Whole()};
    // One correct file, one with the right size but wrong content, and one that is too short. Only
    // the first saves the request.
    for (const char* existing : {"0123456789", "abcdefghij", "012"}) {
        REQUIRE(files::Write(file.location, existing));
        line->requested.clear();
        CHECK(Wait(downloader->Download(file)).IsComplete());
        CHECK(files::Read(file.location) == whole);
        // The comparison is by content, since one side is a std::string.
        CHECK(line->requested == (existing == whole ? "" : "0 "));
    }
    // Without its size and MD5, only the server can say whether it is correct.
    REQUIRE(files::Write(file.location, "abcdefghij"));
    CHECK(Wait(downloader->Download({.url = "kit", .location = file.location})).IsComplete());
    CHECK(files::Read(file.location) == whole);
}

TEST_CASE_FIXTURE(Downloading, "settings decide after which errors a download begins anew") {
    // Both settings are the reverse of the behavior in the table above: an error status keeps the
    // partial file, and a lost connection discards it.
    const auto careful =
        Make<SafeDownloader>(line, SafeDownloader::Settings{.downloadFromScratchOnConnectionLost = true,
                                                            .downloadFromScratchOnOtherError = false});
    REQUIRE(files::Write(folder.path / "kit.tmp", "0123"));
    // The 500 keeps the 4 bytes, so "4-" is requested again. That connection breaks, and the third
    // request starts at 0.
    line->answers = {Refusal(500), Cut(Rest(4), 3), Whole()};
    CHECK(Wait(careful->Download(file)).IsComplete());
    CHECK(line->requested == "4- 4- 0 ");
}

// Neither the old file nor the 3 bytes in kit.tmp may be used, so the first request starts at 0.
// What this download has received itself still counts: after the interruption it resumes at 4.
TEST_CASE_FIXTURE(Downloading, "a file can be downloaded again, whatever already exists of it") {
    REQUIRE(files::Write(file.location, "old"));
    REQUIRE(files::Write(folder.path / "kit.tmp", "012"));
    line->answers = {Cut(Whole(), 4), Rest(4)};
    const auto task = downloader->Download({.url = "kit", .location = file.location, .ignoresExisting = true});
    while (downloader->State() != DownloaderState::Downloading || downloader->TotalBytes() < 0) RunFrame(0);
    // The caller gave no size; the 10 comes from the Content-Length that Cut() adds.
    CHECK(downloader->TotalBytes() == 10);
    CHECK(Wait(task).IsComplete());
    CHECK(files::Read(file.location) == whole);
    CHECK(line->requested == "0 4- ");
}

TEST_CASE("over a real connection, a download resumes where it was interrupted") {
    // The number appended to the URL selects the answer. The first promises 10 bytes but sends 4,
    // the second delivers the other 6, and the third says that nothing is left of a file with 10
    // bytes.
    const LocalServer server(
        {"HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n0123",
         "HTTP/1.1 206 Partial Content\r\nContent-Length: 6\r\n\r\n456789",
         "HTTP/1.1 416 Range Not Satisfiable\r\nContent-Range: bytes */10\r\nContent-Length: 4\r\n\r\npage"});
    const SafeDownloader::Settings settings{.maxRetries = 1};
    // Without a URL provider, the complete URLs of the local server are used as they are.
    const auto downloader = Make<SafeDownloader>(nullptr, settings);
    // The same steps must work for the task that frames drive and for the call that blocks.
    for (const bool isBlocking : {false, true}) {
        CAPTURE(isBlocking);
        Downloading d;
        const auto download = [&] {
            return isBlocking ? SafeDownloader::StartDownload(d.file, settings, nullptr)
                              : d.Wait(downloader->Download(d.file));
        };
        d.file.url = server.url + "0";
        const DownloadResult interrupted = download();
        CHECK(interrupted.problem == DownloadProblem::Network);
        // The first entry is the summary, which leaves one for each of the 2 attempts.
        CHECK(interrupted.errors.size() == 3);
        CHECK(interrupted.errors[0].contains("failed after 2 attempts!"));
        // The second attempt gets the same answer with status 200 again. Its bytes must replace
        // the existing ones; appended, they would give "01230123".
        CHECK(files::Read(d.folder.path / "kit.tmp") == "0123");
        d.file.url = server.url + "1";
        CHECK(download().IsComplete());
        CHECK(server.request.contains("Range: bytes=4-"));
        CHECK(files::Read(d.file.location) == whole);

        // The finished file becomes a partial one that is already complete. As the size is set to
        // unknown, only the server's 416 can confirm that.
        std::filesystem::rename(d.file.location, d.folder.path / "kit.tmp");
        d.file.url = server.url + "2";
        d.file.size = -1;
        const DownloadResult resumed = download();
        CHECK(resumed.IsComplete());
        // The caller sees a success with status 200 and the full size, not the 416 that confirmed
        // it.
        CHECK(resumed.status == 200);
        CHECK(resumed.size == 10);
    }
}

TEST_CASE("a download can be aborted while it waits for a retry") {
    Downloading d;
    d.line->answers = {Refusal(500)};
    const auto task = d.downloader->Download(d.file);
    while (d.line->requested.empty()) RunFrame(0);
    // These frames let the answer arrive and the downloader begin its pause. They pass a time of
    // 0, so the pause can't end and no second request is sent.
    for (int i = 0; i < 50; ++i) {
        RunFrame(0);
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    d.downloader->Abort();
    CHECK(d.Wait(task).state == DownloaderState::Aborted);
    CHECK(d.line->requested == "0 ");
}

TEST_CASE("on a full disk, a download fails at once and leaves no file") {
    Downloading d;
    d.line->answers = {Whole()};
    // Linux reports a full disk for every write to /dev/full, and the link directs the partial
    // file there.
    std::filesystem::create_symlink("/dev/full", d.folder.path / "kit.tmp");
    const DownloadResult result = d.Wait(d.downloader->Download(d.file));
    CHECK(result.problem == DownloadProblem::NoSpace);
    // Retrying can't free space, so the three allowed retries stay unused.
    CHECK(d.line->requested == "0 ");
    // The link under the name of the partial file must be gone too.
    CHECK(files::List(d.folder.path).empty());
}

TEST_CASE("a download queue can skip failed files, and resumes after being aborted") {
    using State = SafeDownloaderAsyncQueue::State;
    const Downloading d;
    const auto queue = Make<SafeDownloaderAsyncQueue>(d.line);
    std::string loaded;
    queue->onDownloaded = [&](const DownloadInfo& info, const DownloadResult& result) {
        loaded += info.url + result.data;
    };
    // Without a location the bytes arrive in the result's data, which onDownloaded appends to the
    // name.
    for (const char* name : {"a", "b", "c"}) queue->Add({.url = name, .size = 1});
    // "b" fails and stops the queue, so "c" isn't requested and the third answer stays unused.
    d.line->answers = {Whole("1"), Refusal(404), Whole("3")};
    CHECK(Downloading::Wait(queue->Start()) == State::Failed);
    CHECK(loaded == "a1");
    // The second start tries "b" again, not "a". As the queue now may continue, it skips "b" and
    // ends as complete.
    d.line->answers = {Refusal(404), Whole("3")};
    queue->continuesAfterFailure = [](const DownloadInfo&, const DownloadResult&) { return true; };
    CHECK(Downloading::Wait(queue->Start()) == State::Complete);
    CHECK(loaded == "a1c3");

    queue->Add({.url = "d"});
    const auto ended = queue->Start();
    queue->Abort();
    CHECK(Downloading::Wait(ended) == State::Aborted);
    // An aborted file stays in the queue and is loaded at the next start. The peer repeats its
    // last answer, hence "d3".
    CHECK(Downloading::Wait(queue->Start()) == State::Complete);
    CHECK(loaded == "a1c3d3");
    // One byte each for "a", "c" and "d". The skipped "b" counts in neither sum, although its size
    // was given.
    CHECK(queue->ReceivedSize() == 3);
    CHECK(queue->TotalSize() == 3);
}

TEST_CASE_FIXTURE(Downloading, "a frame-driven download replaces its file only with correct data") {
    using Handler = DownloadHandlerState;
    struct Case {
        const char* name;
        http::Response response;
        std::string md5;
        Handler handler;
        std::string error;  // after the URL; empty: success
    };
    const std::string known = file.md5, other = digests::Hex(digests::Of(digests::Kind::Md5, "other"));
    const Case cases[] = {
        {"no problem", Whole(), known, Handler::NoError, ""},
        {"unknown MD5", Whole(), "", Handler::NoError, ""},
        {"wrong MD5", Whole(), other, Handler::FailedMd5, "\nResponse Code: 200\nHandler State: FailedMd5"},
        {"interrupted", Cut(Whole(), 4), "", Handler::NoError, "cut\nResponse Code: 200\nHandler State: NoError"},
        {"forbidden", Refusal(403), "", Handler::NoError, "403 Forbidden."},
        {"not found", Refusal(404), "", Handler::NoError, "404 Not Found"},
        {"server error", Refusal(500), "", Handler::NoError, "Unknown response code 500"},
    };
    for (const Case& row : cases) {
        CAPTURE(row.name);
        // Otherwise the file of an earlier row could be taken for the result of this one.
        std::filesystem::remove(file.location);
        line->answers = {row.response};
        const Logged logged;
        const auto downloader = CoroutineDownloader::DownloadToFile("peer://kit", file.location, 10, row.md5);
        Wait(downloader->Start());
        CHECK((downloader->State() == CoroutineDownloader::DownloadState::Success) == row.error.empty());
        CHECK(downloader->HandlerState() == row.handler);
        CHECK(files::Read(file.location).value_or("none") == (row.error.empty() ? whole : "none"));
        // The partial file disappears on success and stays after every failure, so most rows start
        // with one left over from the row before.
        CHECK(files::Exists(folder.path / "kit.tmp") != row.error.empty());
        if (!row.error.empty())
            CHECK(logged.lines.back() == "Downloader: Download FAIL for URL: 'peer://kit'. " + row.error);
    }

    const Errors errors;
    std::filesystem::remove(folder.path / "kit.tmp");
    // A directory under the name of the partial file makes it impossible to create that file.
    std::filesystem::create_directory(folder.path / "kit.tmp");
    const auto blocked = CoroutineDownloader::DownloadToFile("peer://kit", file.location);
    Wait(blocked->Start());
    CHECK(blocked->HandlerState() == Handler::FailedToCreateFile);
    // A URL without a scheme gives no downloader at all, only an error in the log.
    CHECK_FALSE(CoroutineDownloader::DownloadToFile("kit", file.location));
    CHECK(errors.lines.back() == "Downloader: Wrong URL: 'kit'");
}

TEST_CASE_FIXTURE(Downloading, "a frame-driven queue downloads all files, whatever happens to one of them") {
    const std::string large(100'000, 'x');
    const LocalServer server({"HTTP/1.1 200 OK\r\nContent-Length: 100000\r\n\r\n" + large});
    line->answers = {Refusal(404)};
    REQUIRE(files::Write(file.location, "old"));
    const auto queue = Make<DownloaderQueue>();
    CHECK(queue->AddNewDownloadTask("peer://kit", file.location));  // exists, so nothing is requested
    CHECK(queue->AddNewDownloadTask("peer://missing", folder.path / "missing"));
    // Goes through a real connection while the other URLs go to the peer, so one queue handles
    // both kinds.
    const auto inMemory = CoroutineDownloader::DownloadToMemory(server.url);
    queue->AddFileDownloader(inMemory);
    std::string ended;
    queue->OnAllDownloadEndEvent.Add([&](DownloaderQueue&, const auto& all) { ended += fmt::to_string(all.size()); });
    Wait(queue->Start(
        [&](CoroutineDownloader& next) { ended += next.Name() + fmt::format("{} ", static_cast<int>(next.State())); }));
    // The existing file and the download into memory end with state 3, the missing one with 2. The
    // download into memory has an empty name, so only its "3 " appears. The last 3 is the number
    // of downloads given to the final event.
    CHECK(ended == "kit3 missing2 3 3");
    CHECK(line->requested == "0 ");
    CHECK(inMemory->Text() == large);
    int64_t length = 0;
    CHECK(inMemory->GetContentLength(length) == CoroutineDownloader::ContentLengthResult::Success);
    CHECK(length == 100'000);
    // The 17 bytes are the body of the 404 answer, "a page for people". The existing file adds
    // nothing.
    CHECK(queue->DownloadedBytes() == 100'000 + 17);
}

TEST_CASE("download URLs are signed for this game, and expire") {
    // Made for this test: openssl genrsa 1024
    const std::string key =
        "<RSAKeyValue><Modulus>xCoLOsM2+c7sGJfjpONhGN3bwmu8fWVNCQnNFdmgt9Sz62mGWWpr7COW5BDeARILgMWpWTzTdEWGK/"
        "iWkpQc4tesVstMc7Z4N6dEljF1hm+85q3aUJ2U/dXofSv3WO/HeDq2VRWekpe37cm9L6sMqC+erlBQtCAKPZBia7WdGvE=</Modulus>"
        "<Exponent>AQAB</Exponent>"
        "<D>HuSEKjfuI3873U+mUSRh+TmPT1oKMDFQ5Xh+rM8+KVU9FHjk6JYC8whTzgz9+WsvFpOKbPxQTMJaM/"
        "iNNf5PYf9neOv4nkgGHN0gPji6BxcYNyxTd9W+TtJNDApRKqIhw/AqN+Bidg1uR0n7l8ynALryGE1CZLq9j6igsx6g6+U=</D></"
        "RSAKeyValue>";
    // The public half of the key above, used to verify the signature independently of the code
    // that signs.
    constexpr auto publicKey =
        "-----BEGIN PUBLIC KEY-----\n"
        "MIGfMA0GCSqGSIb3DQEBAQUAA4GNADCBiQKBgQDEKgs6wzb5zuwYl+Ok42EY3dvC\n"
        "a7x9ZU0JCc0V2aC31LPraYZZamvsI5bkEN4BEguAxalZPNN0RYYr+JaSlBzi16xW\n"
        "y0xztng3p0SWMXWGb7zmrdpQnZT91eh9K/dY78d4OrZVFZ6Sl7ftyb0vqwyoL56u\n"
        "UFC0IAo9kGJrtZ0a8QIDAQAB\n"
        "-----END PUBLIC KEY-----\n";
    const std::string id = "PAIR-OF-KEYS";
    auto& outside = TheEnvironment();
    outside.hosts["content"] = "content.example.com";
    SecureUpdatesUrlProvider open(60, "game/*");
    // Without keys in the environment, an unsigned URL is still available. A signed one has
    // nothing after its "?", or is empty if the provider has no pattern.
    CHECK(open.GetUrl("game/1.version", false) == "https://content.example.com/game/1.version");
    CHECK(open.GetUrl("game/res/a.zip", true) == "https://content.example.com/game/res/a.zip?");
    CHECK(SecureUpdatesUrlProvider(60).GetUrl("game/res/a.zip", true).empty());

    // The key is stored encrypted, with the ID of the key pair as both salt and password.
    outside.keys = {{"content_id", digests::Base64(id)}, {"content", Cipher(id).Encrypt(key, id)}};
    std::string url = SecureUpdatesUrlProvider(60, "game/*").GetUrl("game/res/a.zip", true);
    const auto valueOf = [&](const std::string& name) {
        const size_t begin = url.find(name + "=") + name.size() + 1;
        // For the last parameter, find() returns npos, and the count is then large enough for the
        // rest of the URL.
        return url.substr(begin, url.find('&', begin) - begin);
    };
    const auto decoded = [&](std::string text) {
        // CloudFront replaces the three Base64 characters that have a meaning in URLs; they must
        // be restored before decoding.
        for (const auto& [from, to] : {std::pair('-', '+'), {'_', '='}, {'~', '/'}})
            std::ranges::replace(text, from, to);
        return digests::FromBase64(text).value();
    };
    const std::string policy = decoded(valueOf("Policy"));
    CHECK(policy.starts_with(R"({"Statement":[{"Resource":"https://content.example.com/game/*","Condition":)"));
    // The signature covers the exact text of the policy, so it is checked against the decoded
    // bytes.
    CHECK(digests::IsSignedBy(publicKey, policy, decoded(valueOf("Signature")), digests::Kind::Sha1));
    CHECK(valueOf("Key-Pair-Id") == id);
    // Without a pattern, the policy covers just the one requested URL instead of everything under
    // "game/".
    url = SecureUpdatesUrlProvider(60).GetUrl("game/res/a.zip", true);
    CHECK(decoded(valueOf("Policy")).contains(R"("Resource":"https://content.example.com/game/res/a.zip")"));

    const Errors errors;
    CHECK_FALSE(CloudFrontSecurityProvider("", "").GeneratePolicy("game/*", 0));
    CHECK(errors.lines == std::vector<std::string>{"CloudFrontSecurityProvider. Incorrect expiration time. 0"});
    outside.keys["content"] = "damaged";
    // A key that can't be read is reported when the provider is created, not at the first URL.
    CHECK_THROWS_AS(SecureUpdatesUrlProvider(60, "game/*"), std::invalid_argument);
}

TEST_CASE("a text can only be decrypted with its password") {
    const Cipher cipher("salt of 8 and more");
    // Includes an empty text, one of exactly 16 bytes, the block size of common ciphers such as
    // AES, and one with letters of several bytes in UTF-8.
    for (const std::string text : {"", "a", "sixteen letters.", "Grüße aus dem Garten"}) {
        const std::string sealed = cipher.Encrypt(text, "password");
        CHECK(cipher.Decrypt(sealed, "password") == text);
        // Compared with the text instead of expecting no result, because a wrong password may also
        // yield other bytes.
        CHECK(cipher.Decrypt(sealed, "another") != text);
        CHECK(Cipher().Decrypt(sealed, "password") != text);
    }
    CHECK_FALSE(cipher.Decrypt("no Base64!", "password"));
    const Errors errors;
    // A salt of 7 bytes is too short: it is reported once, and the default salt is used. The
    // comparison also relies on equal input giving equal output.
    CHECK(Cipher("7 bytes").Encrypt("a", "b") == Cipher().Encrypt("a", "b"));
    CHECK(errors.lines.size() == 1);
}
