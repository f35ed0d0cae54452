// A request for one resource on behalf of a recipient: a scene, a window or a component.
#pragma once
#include <fmt/format.h>

#include <concepts>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/resources/res_manager.h"

namespace DeduzUrazod {

class ResourceLoadTask {
  public:
    ResourceLoadTask(ResourceType type, std::string key, Ref<Owner> recipient)
        : type_(type), key_(std::move(key)), recipient_(recipient), manager_(ResManagerProvider::Get(type)) {}

    ResourceType Type() const { return type_; }
    const std::string& ResourceKey() const { return key_; }
    ResourceManagerEvents* Events() const { return manager_ ? &manager_->Events() : nullptr; }

    // The manager logs failures.
    void Load(LogLevel level = LogLevel::Info) const;
    Task<> LoadAsync(LogLevel level = LogLevel::Info) const;
    void UnloadResource(LogLevel level = LogLevel::Info) const;  // for this recipient
    Task<> UnLoadAsync(LogLevel level = LogLevel::Info) const;   // the same; complete when it returns

    std::string ToString() const { return fmt::format("{} > {}", NameOf(type_), key_); }
    // Ignores the recipients.
    friend bool operator==(const ResourceLoadTask& a, const ResourceLoadTask& b) {
        return a.type_ == b.type_ && a.key_ == b.key_;
    }

  private:
    ResourceType type_;
    std::string key_;
    Ref<Owner> recipient_;
    IResManager* manager_;
};

// Implemented by components and windows whose resources must be loaded before they are shown.
struct ILoadingQueueBuilder {
    virtual ~ILoadingQueueBuilder() = default;
    virtual std::vector<ResourceLoadTask> GetResourcesForLoading() = 0;
};

// GetResourcesForLoading(), as scripts need it.
template <std::derived_from<ILoadingQueueBuilder> T>
std::vector<std::shared_ptr<ResourceLoadTask>> LoadingTasksOf(T& builder) {
    std::vector<std::shared_ptr<ResourceLoadTask>> tasks;
    for (const ResourceLoadTask& task : builder.GetResourcesForLoading())
        tasks.push_back(std::make_shared<ResourceLoadTask>(task));
    return tasks;
}

}  // namespace DeduzUrazod
