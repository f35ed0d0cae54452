#include "game/mining/view/ui_elements_factory.h"

#include "engine/logging/logger.h"
#include "platform/types/describe.h"

namespace Game::MergeMiner {
namespace {

const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("UiElementsFactory");

std::string NameOf(UiElement element) { return EnumerationText(typeOf<UiElement>, static_cast<int>(element)); }

}  // namespace

Object* UiElementsFactory::GetTemplate(UiElement element, int skin) const {
    const std::map<UiElement, const std::vector<Ref<Object>>*> all{
        {UiElement::BoardBack, &boardBack_},     {UiElement::CellBack1, &cellBack1_},
        {UiElement::CellBack2, &cellBack2_},     {UiElement::BoardWall1, &boardWall1_},
        {UiElement::BoardWall1L, &boardWall1L_}, {UiElement::BoardWall1R, &boardWall1R_},
        {UiElement::BoardWall1T, &boardWall1T_}, {UiElement::BoardWall2, &boardWall2_},
        {UiElement::BoardWallC1, &boardWallC1_}, {UiElement::BoardWallC2, &boardWallC2_},
        {UiElement::BoardShadow, &boardShadow_}, {UiElement::BoardFog1, &boardFog1_},
        {UiElement::BoardFog2, &boardFog2_},     {UiElement::BoardFog3, &boardFog3_},
        {UiElement::BoardWallX, &boardWallX_},   {UiElement::BoardWallC3, &boardWallC3_},
        {UiElement::BoardWallC4, &boardWallC4_}, {UiElement::BoardWallT1, &boardWallT1_},
        {UiElement::BoardWallT2, &boardWallT2_}, {UiElement::BoardWallT3, &boardWallT3_},
        {UiElement::BoardWallT4, &boardWallT4_}};
    const auto found = all.find(element);
    if (found == all.end() || found->second->empty()) {
        log.ErrorFormat("Create. Pool for element {} is not found", NameOf(element));
        return nullptr;
    }
    const auto& templates = *found->second;
    const size_t index = templates.size() > 1 ? static_cast<size_t>(skin) : 0;
    if (index >= templates.size()) log.ErrorFormat("Create. Element {} has no template {}", NameOf(element), skin);
    return &*templates[index < templates.size() ? index : 0];
}

Object* UiElementsFactory::Create(UiElement element, int skin, Object& parent) const {
    const Object* original = GetTemplate(element, skin);
    return original ? &Object::Copy(*original, &parent) : nullptr;
}

static void DescribeElements() {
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
    c.parts<&F::boardBack_, &F::cellBack1_, &F::cellBack2_, &F::boardWall1_, &F::boardWall1L_, &F::boardWall1R_,
            &F::boardWall1T_, &F::boardWall2_, &F::boardWallC1_, &F::boardWallC2_>();
    c.parts<&F::boardShadow_, &F::boardFog1_, &F::boardFog2_, &F::boardFog3_>();
    c.method("GetTemplate", &F::GetTemplate);
    c.method("Create", +[](const F& factory, UiElement element, Object& parent, std::optional<int> skin) {
        return factory.Create(element, skin.value_or(0), parent);
    });
    c.method("Return", +[](const F&, UiElement, Object& object) { Destroy(object); });
    c.method("HideAndReturn", +[](const F&, UiElement, const std::vector<Ref<Object>>& objects) {
        for (const auto& object : objects) Destroy(*object);
    });
    c.field("boardWallX", &F::boardWallX_).optional().hidden();
    c.field("boardWallC3", &F::boardWallC3_).optional().hidden();
    c.field("boardWallC4", &F::boardWallC4_).optional().hidden();
    c.field("boardWallT1", &F::boardWallT1_).optional().hidden();
    c.field("boardWallT2", &F::boardWallT2_).optional().hidden();
    c.field("boardWallT3", &F::boardWallT3_).optional().hidden();
    c.field("boardWallT4", &F::boardWallT4_).optional().hidden();
}

}  // namespace Game::MergeMiner
