#include "game/merge_board/rules/board_item.h"

// Emitters: cycles, drops, recharge.
namespace Game::MergeGames {

static bool IsConstant(EmitterType type) {
    return type == EmitterType::ConstAllAtOnce || type == EmitterType::ConstOneByOne;
}

const EmitterCycle* EmitterState::GetCycle(int index) const {
    if (!*this || settings_->Cycles.empty()) return nullptr;
    const auto& cycles = settings_->Cycles;
    if (index >= 0 && index < static_cast<int>(cycles.size())) return &cycles[index];
    return IsConstant(Type()) ? &cycles[0] : nullptr;
}

bool EmitterState::IsInLastCycle() const {
    return Type() == EmitterType::Temporary && cycle_ + 1 == static_cast<int>(settings_->Cycles.size());
}

// Used-up emitters are never stored, but a content update may have reduced the cycles or made the emitter temporary.
bool EmitterState::IsUsedUp() const {
    return Type() == EmitterType::Temporary && (!GetCycle() || (IsInLastCycle() && itemsLeft_ < 1));
}

void EmitterState::Reset() {
    const EmitterCycle* first = GetCycle(0);
    itemsLeft_ = first ? first->ItemsCount : 0;
    cycle_ = 0;
    emptySince_ = cycleStart_ = 0;
}

std::optional<BoardItem> EmitterState::TryDropItem(const MergeGameSettings& content, int64_t now, bool energyBoost) {
    const EmitterCycle* cycle = itemsLeft_ > 0 ? GetCycle() : nullptr;
    if (!cycle) return {};
    const bool timed = cycle->Time >= 1 && !IsInLastCycle();
    const bool allAtOnce = Type() == EmitterType::ConstAllAtOnce;
    if (timed && !allAtOnce && cycleStart_ > 0 && now - cycleStart_ > cycle->Time) return {};

    std::optional<BoardItem> drop = ChooseItem(settings_->DropList);
    if (!drop) return {};
    if (allAtOnce || (timed && cycleStart_ <= 0)) cycleStart_ = now;
    const bool isFullFirstCycle = cycle->Index == 0 && itemsLeft_ == cycle->ItemsCount;
    if (IsConstant(Type()) && settings_->CycleResetDelay >= 1 && isFullFirstCycle) firstDrop_ = now;
    if (--itemsLeft_ == 0 && timed) emptySince_ = now;

    if (energyBoost && !allAtOnce && content.ValidateItem(drop->Type, drop->Level + 1)) {
        drop->Key = DataMapper::ToKey(drop->Type, ++drop->Level);
    }
    return drop;
}

std::optional<RemainingTime> EmitterState::GetRemainingTime(int64_t now) const {
    const EmitterCycle* cycle = GetCycle();
    if (!cycle) return {};
    const bool isEmpty = itemsLeft_ < 1 && cycle->ItemsCount > 0;  // a cycle that never had items doesn't end
    if (cycle->Time < 1) return RemainingTime{isEmpty ? 0 : Unlimited};
    if (itemsLeft_ == 0 && IsInLastCycle()) return RemainingTime{};
    if (cycleStart_ < 1 || cycleStart_ > now) return RemainingTime{cycle->Time};

    RemainingTime result{static_cast<int>(cycle->Time - std::min<int64_t>(now - cycleStart_, cycle->Time))};
    if (IsRecharging()) {  // `Fill` covers only the recharge, not the time before the last drop
        const int64_t recharge = cycleStart_ + cycle->Time - emptySince_;
        result.Fill = recharge < 1 ? 1 : std::clamp(static_cast<float>(now - emptySince_) / recharge, 0.f, 1.f);
    }
    return result;
}

// Items left over from the previous cycle are kept if there are more of them than the new cycle gives.
bool EmitterState::StartNextCycle() {
    if (!GetCycle()) return false;
    const EmitterCycle* next = GetCycle(cycle_ + 1);
    emptySince_ = cycleStart_ = 0;
    cycle_ = next ? next->Index : cycle_ + 1;  // past the end: the emitter is used up
    if (next) itemsLeft_ = std::max(itemsLeft_, next->ItemsCount);
    return true;
}

bool EmitterState::ResetCycle(int64_t now) {
    if (!IsConstant(Type()) || settings_->CycleResetDelay <= 0) return false;
    if (firstDrop_ <= 0 || now - firstDrop_ < settings_->CycleResetDelay || !GetCycle()) return false;
    Reset();
    firstDrop_ = 0;
    return true;
}

}  // namespace Game::MergeGames
