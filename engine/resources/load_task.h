// One resource that a scene, a window or a component needs, and who will hold it.
#pragma once
#include "engine/resources/res_manager.h"

namespace DeduzUrazod {

class ResourceLoadTask {
  public:
    ResourceLoadTask(ResourceType type, std::string key, Ref<Owner> recipient)
        : type_(type), key_(std::move(key)), recipient_(recipient), manager_(ResManagerProvider::Get(type)) {}

    ResourceType Type() const { return type_; }
    const std::string& ResourceKey() const { return key_; }
    ResourceManagerEvents* Events() const { return manager_ ? &manager_->Events() : nullptr; }

    // A load that fails is logged by the manager.
    void Load(LogLevel level = LogLevel::Info) const;
    Task<> LoadAsync(LogLevel level = LogLevel::Info) const;
    void UnloadResource(LogLevel level = LogLevel::Info) const;  // its recipient lets go of it
    Task<> UnLoadAsync(LogLevel level = LogLevel::Info) const;   // the same, over when it returns

    std::string ToString() const { return fmt::format("{} > {}", NameOf(type_), key_); }
    // Recipients don't count.
    friend bool operator==(const ResourceLoadTask& a, const ResourceLoadTask& b) {
        return a.type_ == b.type_ && a.key_ == b.key_;
    }

  private:
    ResourceType type_;
    std::string key_;
    Ref<Owner> recipient_;
    IResManager* manager_;
};

// Components and windows that need resources before they begin.
struct ILoadingQueueBuilder {
    virtual ~ILoadingQueueBuilder() = default;
    virtual std::vector<ResourceLoadTask> GetResourcesForLoading() = 0;
};

}  // namespace DeduzUrazod
