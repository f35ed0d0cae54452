// The common base of loaded resources: key, state and load times.
#pragma once
#include <string>
#include <utility>

#include "engine/resources/res_manager.h"

namespace DeduzUrazod {

class CountedResource : public IResource {
  public:
    ResourceType Type() const override { return type_; }
    // A derived class may return something shorter here, as GraphResource does, so code that needs
    // the whole key calls FullKey().
    const std::string& Key() const override { return key_.FullKey(); }
    const std::string& FullKey() const { return key_.FullKey(); }
    const CompositeKey& GetKey() const { return key_; }
    bool Loaded() const override { return isLoaded_; }
    bool AsyncMode() const override { return isAsync_; }
    double LoadStartTime() const override { return began_; }
    double LoadEndTime() const override { return ended_; }

    // Called by the manager.
    void Begin(bool isAsync);
    // Expects Begin() before it. On failure the old end time stays, or 0 if no load has succeeded.
    void End(bool isLoaded);

  protected:
    CountedResource(ResourceType type, CompositeKey key) : type_(type), key_(std::move(key)) {}

  private:
    ResourceType type_;
    CompositeKey key_;
    bool isLoaded_ = false, isAsync_ = false;
    // Their difference is a load time only while Loaded() is true: during a reload, `ended_` still
    // belongs to the previous load.
    double began_ = 0, ended_ = 0;
};

}  // namespace DeduzUrazod
