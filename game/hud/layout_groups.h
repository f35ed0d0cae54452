// Rows and columns for windows of events: a column that narrows its pictures without squeezing them, and a bar in parts of
// different worth.
#pragma once
#include "platform/ui/layout.h"

namespace Game::UI {

// A child that is wider than the column becomes as wide as that, and lower by as much.
class AspectRatioVerticalLayoutGroup final : public Column {
  public:
    static void Describe();

  protected:
    float SizeOf(const Object& item, Axis axis) const override;
};

// What is left of the row is shared among its children by their weights, from the left; those without have 1.
class ProgressHorizontalLayoutGroup final : public Row {
  public:
    void SetWeights(std::vector<int> weights);
    static void Describe();

  protected:
    void PlaceItems(Axis axis, const std::vector<Object*>& items, float room) override;

  private:
    std::vector<int> weights_;
};

}  // namespace Game::UI
