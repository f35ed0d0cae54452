#include "platform/text/distance_field.h"

#include <algorithm>
#include <cmath>

namespace pond::lettering {
namespace {

constexpr float far = 1e20f;

// Computes the exact squared distance of each grid cell to the nearest mark. Marks hold 0 or more, other cells `far`.
// This is the Euclidean distance transform of Felzenszwalb and Huttenlocher ("Distance Transforms of Sampled
// Functions"): each mark is the vertex of a parabola, and their lower envelope gives the distances, first within
// columns, then within rows.
class Distances {
  public:
    Distances(int width, int height) : width_(width), height_(height) {
        const size_t maxSide = static_cast<size_t>(std::max(width, height));
        heights_.resize(maxSide);
        vertices_.resize(maxSide);
        crossings_.resize(maxSide + 1);
    }
    void Fill(std::vector<float>& grid) {
        for (int x = 0; x < width_; ++x) FillLine(grid, x, width_, height_);
        for (int y = 0; y < height_; ++y) FillLine(grid, y * width_, 1, width_);
    }

  private:
    void FillLine(std::vector<float>& grid, int first, int step, int count) {
        const auto at = [&](int i) -> float& { return grid[static_cast<size_t>(first + i * step)]; };
        for (int i = 0; i < count; ++i) heights_[i] = at(i);
        int lowest = 0;
        vertices_[0] = 0;
        crossings_[0] = -far;
        crossings_[1] = far;
        for (int i = 1; i < count; ++i) {
            float crossing = Crossing(vertices_[lowest], i);
            while (crossing <= crossings_[lowest]) crossing = Crossing(vertices_[--lowest], i);
            vertices_[++lowest] = i;
            crossings_[lowest] = crossing;
            crossings_[lowest + 1] = far;
        }
        for (int i = 0, k = 0; i < count; ++i) {
            while (crossings_[k + 1] < static_cast<float>(i)) ++k;
            const auto distance = static_cast<float>(i - vertices_[k]);
            at(i) = heights_[vertices_[k]] + distance * distance;
        }
    }
    // Returns the point from which the parabola of b is lower than that of a, which comes before it.
    float Crossing(int a, int b) const {
        return (heights_[b] - heights_[a] + static_cast<float>(b * b - a * a)) / static_cast<float>(2 * (b - a));
    }

    int width_, height_;
    std::vector<float> heights_, crossings_;
    std::vector<int> vertices_;
};

}  // namespace

std::vector<uint8_t> FastDistanceField(const Coverage& glyph) {
    const int width = glyph.width + 2 * FieldReach, height = glyph.height + 2 * FieldReach;
    const size_t size = static_cast<size_t>(width) * height;
    std::vector<float> toGlyph(size, far), toOutside(size, 0);
    for (int y = 0; y < glyph.height; ++y) {
        for (int x = 0; x < glyph.width; ++x) {
            const float covered = glyph.rows[y * glyph.pitch + x] / 255.0f;
            if (covered == 0) continue;
            // The outline runs through pixels that are partly covered.
            const float inside = std::max(covered - 0.5f, 0.0f), outside = std::max(0.5f - covered, 0.0f);
            const size_t i = static_cast<size_t>(y + FieldReach) * width + x + FieldReach;
            toGlyph[i] = outside * outside;
            toOutside[i] = covered == 1 ? far : inside * inside;
        }
    }
    Distances distances(width, height);
    distances.Fill(toGlyph);
    distances.Fill(toOutside);
    std::vector<uint8_t> field(size);
    for (size_t i = 0; i < size; ++i) {
        const float inside = (std::sqrt(toOutside[i]) - std::sqrt(toGlyph[i])) / FieldReach;
        field[i] = static_cast<uint8_t>(std::clamp(128 + 128 * inside, 0.0f, 255.0f));
    }
    return field;
}

}  // namespace pond::lettering
