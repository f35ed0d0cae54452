/*
 * Keeps a number for each badge name, stores it in the database and shows it on the badge
 * registered under that name. A change can start at either end: Badge::SetValue() reports to the
 * handler through OnUpdateBadge(), and SetBadgeStatus() stores the number and passes it back to
 * the badge after the commit. The loop ends because both sides ignore a value they already have.
 * Numbers exist independently of badges, so they can change while no badge is registered, and a
 * badge takes over the stored number when it registers.
 */
#include "engine/ui/components/badges.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/controls.h"

namespace DeduzUrazod {

BadgeHandler::BadgeHandler() {
    // Without a result, the handler starts with no values, and every badge counts as 0.
    const auto stored = DataRequesterLocal::Connection().ReadRowsToDictionary<std::string, int>(
        QueriesHolder::GetQuery("BadgesGetList"));
    if (stored) values_.insert(stored->begin(), stored->end());
}

void BadgeHandler::RegisterBadge(IBadge& badge) {
    // Creates an empty entry for a new name. An entry whose reference is empty can be taken over,
    // but a registered badge is never replaced by another one.
    Ref<IBadge>& registered = badges_[badge.Name()];
    if (registered == &badge) return LogError("BadgeHandler: Badge '{}' already registered!", badge.Name());
    if (registered) {
        return LogError("BadgeHandler: Another badge with the same name '{}' already registered!", badge.Name());
    }
    registered = &badge;
    // The stored number replaces whatever value the badge had before.
    Show(badge.Name());
}

void BadgeHandler::UnregisterBadge(IBadge& badge) {
    const auto found = badges_.find(badge.Name());
    if (found == badges_.end() || found->second != &badge)
        return LogError("BadgeHandler: Badge '{}' never registered!", badge.Name());
    badges_.erase(found);
}

void BadgeHandler::OnUpdateBadge(IBadge& badge) {
    // The change comes from Show() below, so it is already stored.
    if (isSettingValue_) return;
    const auto found = badges_.find(badge.Name());
    // Comparing the pointer keeps a badge that was refused at registration from changing the
    // number of its namesake.
    if (found == badges_.end() || found->second != &badge)
        return LogError("BadgeHandler: Badge '{}' not registered!", badge.Name());
    SetBadgeStatus(badge.Name(), badge.Value());
}

void BadgeHandler::Show(const std::string& name) {
    const auto found = badges_.find(name);
    if (found == badges_.end() || !found->second) return;
    isSettingValue_ = true;
    found->second->SetValue(GetBadgeStatus(name));
    isSettingValue_ = false;
}

int BadgeHandler::GetBadgeStatus(const std::string& name) const {
    const auto found = values_.find(name);
    return found == values_.end() ? 0 : found->second;
}

void BadgeHandler::SetBadgeStatus(const std::string& name, int value) {
    // Negative numbers become 0, and 0 is kept as a missing entry, which GetBadgeStatus() reads as
    // 0. If nothing changes, there is neither a query nor an event.
    value = std::max(value, 0);
    if (GetBadgeStatus(name) == value) return;
    if (value > 0)
        values_[name] = value;
    else
        values_.erase(name);
    DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("BadgeSetValue", name, value));
    // `name` is captured as a copy because the caller's string may be gone by the time this runs.
    // Show() reads the number that is current then, while listeners get the one set here: after
    // setting 2 and then 3 in one transaction, the badge shows 3 both times, but OnChanged reports
    // 2 and 3.
    AfterCommit([this, name, value] {
        Show(name);
        OnChanged.Raise(name, value);
    });
}

void BadgeHandler::UpdateBadgeStatus(const std::string& name, int by) {
    // `by` may be negative. From 2, a change by -5 gives -3, which logs the warning and is stored
    // as 0.
    const int value = GetBadgeStatus(name) + by;
    if (value < 0) LogWarning("BadgeHandler: Value of the badge '{}' setted to 0", name);
    SetBadgeStatus(name, value);
}

void BadgeHandler::ResetAll() {
    // Goes through a copy because SetBadgeStatus() erases the entry from `values_`, which would
    // invalidate the iterator and `name`.
    for (const auto& [name, value] : std::map(values_)) SetBadgeStatus(name, 0);
}

void BadgeHandler::Describe() {
    Class<IBadge> badge("DeduzUrazod.IBadge");
    badge.property("Name", &IBadge::Name);
    badge.property("Value", &IBadge::Value, &IBadge::SetValue);
    Class<IBadgeHandler> all("DeduzUrazod.IBadgeHandler");
    all.method("RegisterBadge", &IBadgeHandler::RegisterBadge);
    all.method("UnregisterBadge", &IBadgeHandler::UnregisterBadge);
    all.method("GetBadgeStatus", &IBadgeHandler::GetBadgeStatus);
    all.method("SetBadgeStatus", &IBadgeHandler::SetBadgeStatus);
    all.method("UpdateBadgeStatus", &IBadgeHandler::UpdateBadgeStatus);
    all.method("ResetAll", &IBadgeHandler::ResetAll);
    all.method("OnUpdateBadge", &IBadgeHandler::OnUpdateBadge);
    Class<BadgeHandler> c("DeduzUrazod.BadgeHandler");
    c.bases<IBadgeHandler>();
    c.constructor<>();
}

// --- Badge

void Badge::OnCreated() {
    // The name is the key in the handler, so it must be settled before the badge registers.
    if (badgeName_.empty()) badgeName_ = Host().Name();
    // Hides a badge that is still at 0, without waiting for the handler.
    Show();
    RegisterInHandler();
    if (!resetOnClick_) return;
    if (auto* button = Host().GetInParents<Button>()) button->OnClick.Add(*this, &Badge::Reset);
    if (auto* toggle = Host().GetInParents<Toggle>())
        toggle->OnChanged.Add(*this, [this](bool on) {
            // Switching the toggle off leaves the number as it is.
            if (on) Reset();
        });
}

void Badge::RegisterInHandler() {
    Container::CallOnRegister<IBadgeHandler>(
        {*this, [this](const std::shared_ptr<IBadgeHandler>& all) { all->RegisterBadge(*this); }});
}

void Badge::Reset() {
    SetValue(0);
    // Set by name in the handler, so no badge with this name has to be registered. It happens even
    // if this badge was already at 0.
    if (!secondBadgeName_.empty()) Container::Get<IBadgeHandler>()->SetBadgeStatus(secondBadgeName_, 0);
}

// Without the service, the badge works by itself.
void Badge::SetValue(int value) {
    // Stores the new value and compares the old one with it. This also stops the way back when the
    // handler sets the value that the badge has just reported.
    if (std::exchange(value_, value) == value) return;
    Show();
    if (const auto all = Container::Find<IBadgeHandler>()) all->OnUpdateBadge(*this);
}

void Badge::Show() {
    // At 0 the whole host object is hidden, so the label can keep its old text.
    Host().SetActive(value_ > 0);
    if (label_ && value_ > 0) label_->SetText(fmt::format("{}", value_));
}

void Badge::Describe() {
    Class<Badge> c("DeduzUrazod.Badge");
    c.bases<Component, IBadge>();
    c.parts<&Badge::badgeName_, &Badge::resetOnClick_, &Badge::secondBadgeName_>();
    c.field("label", &Badge::label_).optional().hidden();
    c.property("BadgeIconGo", +[](const Badge& badge) -> Object& { return badge.Host(); });
}

// --- A badge in several scenes

void BadgeMultiple::SetSceneInstance(SceneBase& scene) {
    // The events below are raised for every scene of the manager, and this name picks out the
    // badge's own.
    selfSceneName_ = scene.SceneName();
    const auto scenes = scene.ScenesManager();
    scenes->OnSceneActivated.Add(*this, [this](const Ref<SceneBase>& activated) {
        // Registered only while its scene is active, so badges of several scenes can share a name,
        // which RegisterBadge() refuses for two at once. Each activation also brings the number up
        // to date if it changed in another scene.
        if (activated->SceneName() == selfSceneName_) Container::Get<IBadgeHandler>()->RegisterBadge(*this);
    });
    scenes->OnSceneDeactivated.Add(*this, [this](const Ref<SceneBase>& deactivated) {
        if (deactivated->SceneName() == selfSceneName_) Container::Get<IBadgeHandler>()->UnregisterBadge(*this);
    });
}

void BadgeMultiple::Describe() {
    Class<BadgeMultiple> c("DeduzUrazod.BadgeMultiple");
    c.bases<Badge>();
    c.property("SelfSceneName", &BadgeMultiple::SelfSceneName);
}

}  // namespace DeduzUrazod
