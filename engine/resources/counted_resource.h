// The part of a resource manager that differs between kinds; the manager that all kinds share loads, counts and unloads
// it. Loading goes in parts, so that it can be spread over frames.
#pragma once
#include "engine/resources/res_manager.h"

namespace DeduzUrazod {

class CountedResource : public IResource {
  public:
    ResourceType Type() const override { return type_; }
    const std::string& Key() const override { return key_.FullKey(); }
    bool Loaded() const override { return isLoaded_; }
    bool AsyncMode() const override { return isAsync_; }
    double LoadStartTime() const override { return began_; }
    double LoadEndTime() const override { return ended_; }

    // For the manager.
    void Begin(bool isAsync);
    void End(bool isLoaded);

    // How many there are. None: an error line has told why.
    virtual size_t FindParts(LogLevel level) = 0;
    virtual void Expect(size_t /*part*/) {}  // it will be taken soon: threads may begin
    // One more short step towards it. When nothing is left to do, taking it costs next to nothing.
    enum class State { Waits, GoesOn, IsReady };
    virtual State Bring(size_t /*part*/) { return State::IsReady; }
    virtual void Take(size_t part) = 0;
    virtual bool HasAny() const = 0;
    virtual std::string Profile() const { return {}; }  // for which its files were made

  protected:
    CountedResource(ResourceType type, CompositeKey key) : type_(type), key_(std::move(key)) {}
    const CompositeKey& GetKey() const { return key_; }

  private:
    ResourceType type_;
    CompositeKey key_;
    bool isLoaded_ = false, isAsync_ = false;
    double began_ = 0, ended_ = 0;
};

struct ResourceKind {
    // In which managers differ.
    enum class Habits {
        Group,   // known by its key also while it loads
        Single,  // the same for one picture, whose key is kept in small letters
        Media,   // sounds and films: known once they are loaded; anybody may let go of them
    };
    ResourceType type;
    const char* logName;
    Habits habits;
    std::shared_ptr<CountedResource> (*make)(ResourceType type, CompositeKey key);
};

}  // namespace DeduzUrazod
