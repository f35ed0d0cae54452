// The contents of the shop's window: a group of packs for each group of products. A pack shows its content and tells the
// window when it is pressed.
#pragma once
#include "game/shop/bank_manager.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"

namespace Game {

class BasePack;
// The last one hears whether it was bought.
using PackPressed = Action<BasePack&, const std::shared_ptr<IContent>&, const Action<bool>&>;

class BasePack : public Component {
  public:
    virtual void Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed);
    static void Describe();

  protected:
    void Offer(const std::string& amount, const std::string& price);
    virtual void OnBought() {}

    Ref<Text> amount_;
    Ref<Button> btnBuy_;
    std::shared_ptr<IContent> content_;
    PackPressed onPressed_;
};

// Paid in the phone's store.
class StoreContentPack final : public BasePack {
  public:
    void Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) override;
    static void Describe();
};

// Paid with a currency, or by watching a film.
class RewardContentPack final : public BasePack {
  public:
    void Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) override;
    static void Describe();
};

// A thing for the board, as long as some are left.
class MergeGameContentPack final : public BasePack {
  public:
    void Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) override;
    static void Describe();

  protected:
    void OnBought() override { Show(); }

  private:
    void Show();
    Ref<Image> heap_;
};

class BaseContentGroup : public Component {
  public:
    ProductGroupType ProductType() const { return productGroupType_; }
    // Packs without a content aren't shown.
    void Init(const std::vector<std::shared_ptr<IContent>>& contents, const PackPressed& onPressed);
    static void Describe();

  private:
    ProductGroupType productGroupType_ = ProductGroupType::Diamonds;
    std::vector<Ref<BasePack>> items_;
};

}  // namespace Game
