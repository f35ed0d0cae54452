// Newer content from its server, as the player sees it: words and a bar on the loading screen, and a question when
// something went wrong. With a whole garden on the phone the player may always go on as before.
#pragma once
#include "engine/updates/resources_updater.h"

class Preferences;

namespace Game {

struct ContentWishes : DeduzUrazod::UpdateWishes {
    std::string name = "Regular";  // of the download, for analytics
    bool warnsOfSize = true;       // when much comes over the phone's own network
};

class ContentUpdate final : public Owner {
  public:
    explicit ContentUpdate(Preferences& preferences, ContentWishes wishes = {});
    static bool HasServer();

    // Without being due only when the game lacks something. Its answer is whether the next run has other content.
    Task<bool> Run(bool isDue);

  private:
    using UpdateState = DeduzUrazod::UpdateState;
    bool IsWhole() const;
    Task<> NextPhase();
    Task<> Check();
    Task<> Download();
    Task<> Install();
    Task<> WarnOfSize();
    Task<bool> WantsAgain(bool isFull);
    bool HasFailed() const;
    bool HasRoom() const;
    void TellStart();
    void TellEnd();

    Preferences& preferences_;
    const ContentWishes wishes_;
    const std::shared_ptr<DeduzUrazod::IUrlProvider> urls_;
    const std::shared_ptr<DeduzUrazod::ResourcesUpdater> updater_;
    const bool wasWhole_;  // before anything newer was known

    int starts_ = 0;      // of the download
    int64_t size_ = 0;    // of all that it brings
    double seconds_ = 0;  // of play that it took: none while the player was away
};

}  // namespace Game
