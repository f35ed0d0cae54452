#include "engine/ui/components/badges.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/controls.h"

namespace DeduzUrazod {

BadgeHandler::BadgeHandler() {
    const auto stored = DataRequesterLocal::Connection().ReadRowsToDictionary<std::string, int>(
        QueriesHolder::GetQuery("BadgesGetList"));
    if (stored) values_.insert(stored->begin(), stored->end());
}

int BadgeHandler::GetBadgeStatus(const std::string& name) const {
    const auto found = values_.find(name);
    return found == values_.end() ? 0 : found->second;
}

void BadgeHandler::SetBadgeStatus(const std::string& name, int value) {
    value = std::max(value, 0);
    if (GetBadgeStatus(name) == value) return;
    if (value > 0)
        values_[name] = value;
    else
        values_.erase(name);
    DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("BadgeSetValue", name, value));
    AfterCommit([this, name, value] { OnChanged.Raise(name, value); });
}

void BadgeHandler::UpdateBadgeStatus(const std::string& name, int by) {
    const int value = GetBadgeStatus(name) + by;
    if (value < 0) LogWarning(fmt::format("BadgeHandler: Value of the badge '{}' setted to 0", name));
    SetBadgeStatus(name, value);
}

void BadgeHandler::ResetAll() {
    for (const auto& [name, value] : std::map(values_)) SetBadgeStatus(name, 0);
}

void BadgeHandler::Describe() {
    Class<IBadgeHandler> all("DeduzUrazod.IBadgeHandler");
    all.method("GetBadgeStatus", &IBadgeHandler::GetBadgeStatus);
    all.method("SetBadgeStatus", &IBadgeHandler::SetBadgeStatus);
    all.method("UpdateBadgeStatus", &IBadgeHandler::UpdateBadgeStatus);
    all.method("ResetAll", &IBadgeHandler::ResetAll);
    Class<BadgeHandler> c("DeduzUrazod.BadgeHandler");
    c.bases<IBadgeHandler>();
    c.constructor<>();
}

// --- Badge

void Badge::OnCreated() {
    if (badgeName_.empty()) badgeName_ = Host().Name();
    Show(badgeName_, 0);
    Container::CallOnRegister<IBadgeHandler>({*this, [this](const std::shared_ptr<IBadgeHandler>& all) {
        all->OnChanged.Add(*this, &Badge::Show);
        Show(badgeName_, all->GetBadgeStatus(badgeName_));
    }});
    if (!resetOnClick_) return;
    if (auto* button = Host().GetInParents<Button>()) button->OnClick.Add(*this, &Badge::Reset);
    if (auto* toggle = Host().GetInParents<Toggle>())
        toggle->OnChanged.Add(*this, [this](bool on) {
            if (on) Reset();
        });
}

void Badge::Reset() {
    SetValue(0);
    if (!secondBadgeName_.empty()) Container::Get<IBadgeHandler>()->SetBadgeStatus(secondBadgeName_, 0);
}

// Without the service, the badge works by itself.
void Badge::SetValue(int value) {
    const auto all = Container::Find<IBadgeHandler>();
    if (all)
        all->SetBadgeStatus(badgeName_, value);
    else
        Show(badgeName_, value);
}

void Badge::Show(const std::string& name, int value) {
    if (name != badgeName_) return;
    value_ = value;
    Host().SetActive(value > 0);
    if (label_ && value > 0) label_->SetText(fmt::format("{}", value));
}

void Badge::Describe() {
    Class<Badge> c("DeduzUrazod.Badge");
    c.bases<Component>();
    c.property("Name", &Badge::Name);
    c.property("Value", &Badge::Value, &Badge::SetValue);
    c.parts<&Badge::badgeName_, &Badge::resetOnClick_, &Badge::secondBadgeName_>();
    c.field("label", &Badge::label_).optional().hidden();
}

}  // namespace DeduzUrazod
