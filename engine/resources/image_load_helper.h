// Keeps one picture loaded at a time, for a view that shows now this one, now that one.
#pragma once
#include "engine/resources/res_manager.h"

namespace DeduzUrazod {

class ImageLoadHelper {
  public:
    explicit ImageLoadHelper(Ref<Owner> recipient, LogLevel level = LogLevel::Mute)
        : recipient_(recipient), level_(level) {}
    ImageLoadHelper(const ImageLoadHelper&) = delete;
    ~ImageLoadHelper() { Unload(); }

    // Lets go of the former one. False when there is no such picture.
    bool Load(const std::string& key) {
        Unload();
        const bool isLoaded = Manager().LoadResource(key, recipient_, false, level_);
        if (isLoaded) key_ = key;
        return isLoaded;
    }
    void Unload() {
        if (!key_.empty()) Manager().UnLoadResource(std::exchange(key_, {}), recipient_, false, level_);
    }
    const std::string& ResKey() const { return key_; }  // empty: none

  private:
    static IResManager& Manager() { return *ResManagerProvider::Get(ResourceType::Sprite); }

    Ref<Owner> recipient_;
    LogLevel level_;
    std::string key_;
};

}  // namespace DeduzUrazod
