// The contents of the shop window: one group of packs for each product group. A pack shows its content and reports to
// the window when it is tapped.
#pragma once
#include <memory>
#include <vector>

#include "game/hud/currency_button.h"
#include "game/shop/bank_manager.h"
#include "platform/base/time.h"
#include "platform/effects/skeleton.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"

namespace Game {

class BasePack;
// The last argument is called with whether the content was bought.
using PackPressed = Action<BasePack&, const std::shared_ptr<IContent>&, const Action<bool>&>;

class BasePack : public Component {
  public:
    virtual void Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed);
    static void Describe();

  protected:
    void OnPress(Button& button, const Action<bool>& onResult = {});

    Ref<Text> textAmount_;
    std::shared_ptr<IContent> content_;
    PackPressed onPressed_;
};

// A pack sold in the device's store. It is hidden if the store doesn't sell it.
class StoreContentPack : public BasePack {
  public:
    void Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) override;
    static void Describe();

  protected:
    virtual void ShowReward(const Reward& reward);

  private:
    Ref<Button> button_;
    Ref<Text> textPrice_;
};

// A pack of diamonds and energy.
class BestDealContentPack final : public StoreContentPack {
  public:
    static void Describe();

  protected:
    void ShowReward(const Reward& reward) override;

  private:
    Ref<Text> diamondsCount_, energyCount_;
};

// A pack paid with a currency, or by watching an ad.
class RewardContentPack final : public BasePack {
  public:
    void Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) override;
    static void Describe();

  private:
    void UpdatePrice();

    Ref<Button> button_;
    Ref<UI::CurrencyTextButton> currencyButton_;
    Ref<Text> remaining_;
};

// An item for the merge board. Once sold out, it stays visible behind a sign.
class MergeGameContentPack final : public BasePack {
  public:
    void Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) override;
    void SetPack(const std::shared_ptr<IContent>& content, bool isAnimated);
    static void Describe();

  private:
    void Show();
    void ShowInfo() const;

    Ref<Button> infoButton_, button_;
    Ref<Image> icon_;
    Ref<Skeleton> canvasGroup_, soldSign_;
    Ref<Text> btnCaption_;
    Ref<Object> btnIcon_, stock_;
    Ref<Object> shiny_;  // an effect that runs until the item is sold out; may be null
};

class BaseContentGroup : public Component {
  public:
    ProductGroupType ProductType() const { return productGroupType_; }
    // Hides packs without content.
    virtual void Init(const std::vector<std::shared_ptr<IContent>>& contents, const PackPressed& onPressed);
    static void Describe();

  protected:
    std::vector<Ref<BasePack>> items_;

  private:
    ProductGroupType productGroupType_ = ProductGroupType::Diamonds;
    std::vector<Ref<Object>> shelves_;  // hidden while empty
};

// Today's items, with the time left until new ones come, and a button that buys new ones for diamonds.
class MergeGameShopGroup final : public BaseContentGroup {
  public:
    void Init(const std::vector<std::shared_ptr<IContent>>& contents, const PackPressed& onPressed) override;
    static void Describe();

  private:
    void UpdateView();
    void ShowTime(TimeSpan remaining);

    Ref<Button> btnReset_;
    Ref<Object> clock_;  // contains the text
    Ref<Text> timerText_;
    std::shared_ptr<IMergeGameItemsShopGroup> shop_;
    std::vector<std::shared_ptr<IContent>> shown_;
};

}  // namespace Game
