// Layouts for the windows of events: a column that shrinks wide pictures without distorting them, and a bar whose parts
// have different weights.
#pragma once
#include <vector>

#include "platform/ui/layout.h"

namespace Game::UI {

// A child that is wider than the column is scaled down to the column's width, in both directions.
class AspectRatioVerticalLayoutGroup final : public Column {
  public:
    static void Describe();

  protected:
    float SizeOf(const Object& item, Axis axis) const override;
};

// Distributes the row's remaining width among its children by weight, from the left. The default weight is 1.
class ProgressHorizontalLayoutGroup final : public Row {
  public:
    void SetWeights(std::vector<int> weights);
    static void Describe();

  protected:
    void PlaceItems(Axis axis, const std::vector<Object*>& items, float available) override;

  private:
    std::vector<int> weights_;
};

}  // namespace Game::UI
