#include "game/merge_board/rules/board_item.h"

// Emitters: cycles, drops, recharge.
namespace Game::MergeGames {
namespace {

using Kind = EmitterType;
bool IsConstant(Kind type) { return type == Kind::ConstAllAtOnce || type == Kind::ConstOneByOne; }

}  // namespace

Kind BoardItemState::EmitterType() const {
    return Settings && Settings->Emitter ? Settings->Emitter->Type : Kind::None;
}

const EmitterCycle* BoardItemState::GetCycle(int index) const {
    if (EmitterType() == Kind::None) return nullptr;
    const auto& cycles = Settings->Emitter->Cycles;
    if (cycles.empty()) return nullptr;
    if (index >= 0 && index < static_cast<int>(cycles.size())) return &cycles[index];
    return IsConstant(EmitterType()) ? &cycles[0] : nullptr;
}

bool BoardItemState::IsLastCycleOfTemporaryEmitter() const {
    return EmitterType() == Kind::Temporary &&
           emitterSubCycle_ + 1 == static_cast<int>(Settings->Emitter->Cycles.size());
}

// Items left over from the previous cycle are kept if there are more of them than the new cycle gives.
void BoardItemState::FillFrom(const EmitterCycle& cycle) {
    itemsCount_ = std::max(itemsCount_, cycle.ItemsCount);
    cycleTimeForced_ = cycle.Time < 1 ? INT32_MAX : 0;
}

std::optional<BoardItem> BoardItemState::TryEmitterDropItem(const MergeGameSettings& content, int64_t now,
                                                            bool energyBoost) {
    const EmitterCycle* cycle = itemsCount_ > 0 ? GetEmitterCycle() : nullptr;
    if (!cycle) return {};
    const bool timed = cycle->Time >= 1 && !IsLastCycleOfTemporaryEmitter();
    const bool allAtOnce = EmitterType() == Kind::ConstAllAtOnce;
    if (timed && !allAtOnce && EmitterCycleStarted() && now - emitterTimestamp_ > cycle->Time) return {};

    std::optional<BoardItem> drop = GetDropItem(Settings->Emitter->DropList);
    if (!drop) return {};
    if (allAtOnce || (timed && !EmitterCycleStarted())) emitterTimestamp_ = now;
    const bool isFullFirstCycle = cycle->Index == 0 && itemsCount_ == cycle->ItemsCount;
    if (IsConstant(EmitterType()) && Settings->Emitter->CycleResetDelay >= 1 && isFullFirstCycle)
        emitterStartTime_ = now;
    if (--itemsCount_ == 0) {
        if (timed) emitterLockTime_ = now;
        cycleTimeForced_ = 0;
    }

    if (energyBoost && !allAtOnce && content.ValidateItem(drop->Type, drop->Level + 1)) {
        drop->Key = DataMapper::ToKey(drop->Type, ++drop->Level);
    }
    return drop;
}

std::optional<RemainingTime> BoardItemState::GetCycleRemainingTime(int64_t now) const {
    const EmitterCycle* cycle = GetEmitterCycle();
    if (!cycle) return {};
    if (cycleTimeForced_ >= 1) return RemainingTime{cycleTimeForced_};
    if (cycle->Time < 1 || (itemsCount_ == 0 && IsLastCycleOfTemporaryEmitter())) return RemainingTime{};
    if (emitterTimestamp_ < 1 || emitterTimestamp_ > now) return RemainingTime{cycle->Time};

    RemainingTime result{static_cast<int>(cycle->Time - std::min<int64_t>(now - emitterTimestamp_, cycle->Time))};
    if (EmitterLocked()) {  // `Fill` covers only the recharge, not the time before the last drop
        const int64_t recharge = emitterTimestamp_ + cycle->Time - emitterLockTime_;
        result.Fill = recharge < 1 ? 1 : std::clamp(static_cast<float>(now - emitterLockTime_) / recharge, 0.f, 1.f);
    }
    return result;
}

bool BoardItemState::OnCycleTimeFinished() {
    if (!GetEmitterCycle()) return false;
    const EmitterCycle* next = GetCycle(emitterSubCycle_ + 1);
    emitterLockTime_ = emitterTimestamp_ = 0;
    if (next)
        emitterSubCycle_ = next->Index, FillFrom(*next);
    else
        emitterSubCycle_++;  // past the end: the emitter is used up
    return true;
}

bool BoardItemState::ResetCycle(int64_t now) {
    if (!IsConstant(EmitterType()) || Settings->Emitter->CycleResetDelay <= 0) return false;
    if (emitterStartTime_ <= 0 || now - emitterStartTime_ < Settings->Emitter->CycleResetDelay) return false;
    const EmitterCycle* first = GetCycle(0);
    if (!first) return false;
    emitterLockTime_ = emitterStartTime_ = emitterTimestamp_ = 0;
    emitterSubCycle_ = itemsCount_ = 0;
    FillFrom(*first);
    return true;
}

}  // namespace Game::MergeGames
