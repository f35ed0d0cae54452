// Keeps one picture loaded at a time, for a view whose picture changes.
#pragma once
#include <string>
#include <utility>

#include "engine/resources/res_manager.h"

namespace DeduzUrazod {

class ImageLoadHelper {
  public:
    explicit ImageLoadHelper(Ref<Owner> recipient, LogLevel level = LogLevel::Mute)
        : recipient_(recipient), level_(level) {}
    ImageLoadHelper(const ImageLoadHelper&) = delete;
    ~ImageLoadHelper() { Unload(); }

    // Unloads the previous picture first. Returns false if there is no such picture.
    bool Load(const std::string& key) {
        Unload();
        const bool isLoaded = Manager().LoadResource(key, recipient_, false, level_);
        if (isLoaded) key_ = key;
        return isLoaded;
    }
    void Unload() {
        if (!key_.empty()) Manager().UnLoadResource(std::exchange(key_, {}), recipient_, false, level_);
    }
    const std::string& ResKey() const { return key_; }  // empty if none

  private:
    static IResManager& Manager() { return *ResManagerProvider::Get(ResourceType::Sprite); }

    Ref<Owner> recipient_;
    LogLevel level_;
    std::string key_;
};

}  // namespace DeduzUrazod
