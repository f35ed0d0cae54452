/*
 * Makes board pieces by copying templates. A kind is turned into its registered name, the name
 * selects a list in templates_, the skin selects one template of the list, and the copy goes under
 * the given parent. The lookup therefore relies on the names that Describe() registers first of
 * all. Scripts use the same path, and a piece that they give back is destroyed.
 */
#include "game/mining/view/ui_elements_factory.h"

#include "engine/logging/logger.h"
#include "platform/types/describe.h"

namespace Game::MergeMiner {
namespace {

const VortaLog log = LogManager::GetLogger("UiElementsFactory");

std::string NameOf(UiElement element) { return EnumerationText(typeOf<UiElement>, static_cast<int>(element)); }

}  // namespace

Object* UiElementsFactory::GetTemplate(UiElement element, int skin) const {
    const auto found = templates_.find(NameOf(element));
    if (found == templates_.end() || found->second.empty()) {
        log.Error("Create. Pool for element {} is not found", NameOf(element));
        return nullptr;
    }
    const std::vector<Ref<Object>>& templates = found->second;
    // A single template serves each skin: with one in the list, skin 4 gives index 0, with six it
    // gives index 4. A negative skin turns into a huge index, which the range check below catches.
    const size_t index = templates.size() > 1 ? static_cast<size_t>(skin) : 0;
    if (index >= templates.size()) log.Error("Create. Element {} has no template {}", NameOf(element), skin);
    // A skin out of range is logged, but still yields the first template. Null is left for kinds
    // without templates.
    return &*templates[index < templates.size() ? index : 0];
}

Object* UiElementsFactory::Create(UiElement element, int skin, Object& parent) const {
    const Object* original = GetTemplate(element, skin);
    return original ? &Object::Copy(*original, &parent) : nullptr;
}

static void DescribeElements() {
    // The position in this list becomes the value, so it must follow the order of UiElement:
    // "ItemFill" at index 2 is UiElement::ItemFill.
    constexpr const char* names[] = {
        "Item",        "ItemsMark",         "ItemFill",    "TaskMark",      "TimerPanel",  "CellBack1",   "CellBack2",
        "BoardCell",   "BoardCellWithMask", "RectBlocker", "BoardBack",     "BoardWall1",  "BoardWall1L", "BoardWall1R",
        "BoardWall1T", "BoardWall2",        "BoardWallX",  "BoardWallC1",   "BoardWallC2", "BoardWallC3", "BoardWallC4",
        "BoardWallT1", "BoardWallT2",       "BoardWallT3", "BoardWallT4",   "BoardShadow", "BoardFog1",   "BoardFog2",
        "BoardFog3",   "EmitterCoin",       "CellDrop",    "CellMergeItems"};
    Enumeration<UiElement> element("Game.MergeGames.MergeMiner.UiElement");
    for (int i = 0; i < std::ssize(names); i++) element.value(names[i], static_cast<UiElement>(i));
}

void UiElementsFactory::Describe() {
    DescribeElements();
    using F = UiElementsFactory;
    Class<F> c("Game.MergeGames.MergeMiner.UiElementsFactory");
    c.bases<Component>();
    c.parts<&F::templates_>();
    c.method("GetTemplate", &F::GetTemplate);
    // The last parameter, `withoutPool`, has no effect: there is no pool.
    c.method("Create", +[](const F& factory, UiElement element, Object& parent, std::optional<int> skin,
                           std::optional<bool>) { return factory.Create(element, skin.value_or(0), parent); });
    c.method("Return", +[](const F&, UiElement, Object& object) { Destroy(object); });
    c.method("HideAndReturn", +[](const F&, UiElement, const std::vector<Ref<Object>>& objects) {
        for (const auto& object : objects) Destroy(*object);
    });
}

}  // namespace Game::MergeMiner
