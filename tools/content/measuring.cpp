/*
 * Turns a template's text into live objects and reads back their rectangles and minimum sizes, and
 * splits a text into the lines in which it is drawn. Measure() copies the parsed tree, settles
 * sizes and updates the layouts one axis at a time, collects the results and destroys the copy.
 * OwnSize answers when the size of an object is asked for. The constructor sets the global fonts
 * and the destructor clears them, so two trees must not be alive at the same time.
 */
#include "tools/content/measuring.h"

#include "platform/base/frame.h"
#include "platform/files/files.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/text/fonts.h"
#include "platform/text/rich_text.h"
#include "platform/types/describe.h"
#include "platform/types/types.h"
#include "platform/ui/text.h"

using namespace pond;

namespace {

constexpr std::array axes{Axis::Horizontal, Axis::Vertical};

float& Along(Vector2& v, Axis axis) { return axis == Axis::Horizontal ? v.x : v.y; }

// In the measured tree, hidden objects are free: they don't take up room in a layout.
bool IsFree(const Object& object) {
    const auto* item = object.Get<LayoutItem>();
    return item && item->IsFree();
}

// The size that an object specifies itself. Must be its first component, so that layouts use it first.
class OwnSize final : public Component, public Measured {
  public:
    // While set, flexible objects report a preferred size of 0.
    static inline bool isMeasuringMinimum = false;

    // The first rule that applies wins: flexible while measuring the minimum, written size,
    // content, children. A written 0 is a real size, since only a negative value leaves the choice
    // to the content.
    float PreferredSize(Axis axis) override {
        const auto* item = Host().Get<LayoutItem>();
        if (isMeasuringMinimum && item && item->Flexible(axis) > 0) return 0;
        if (const float written = axis == Axis::Horizontal ? width_ : height_; written >= 0) return written;
        Measured* content = Content();
        return content ? content->PreferredSize(axis) : SizeOfChildren(axis);
    }

    // Asks the content directly instead of PreferredSize(), so that the object's own written size
    // or flexibility doesn't hide what the content needs. The flag is static because it has to
    // reach the OwnSize of other objects. If it stayed set, the next Measure() would settle
    // flexible objects at 0.
    Vector2 Needs() {
        isMeasuringMinimum = true;
        Vector2 needs;
        Measured* content = Content();
        for (Axis axis : axes) Along(needs, axis) = content ? content->PreferredSize(axis) : 0;
        isMeasuringMinimum = false;
        return needs;
    }

    static void Describe() {
        Class<OwnSize> c("Content.OwnSize");
        c.bases<Component>();
        c.parts<&OwnSize::width_, &OwnSize::height_>();
    }

  private:
    // Skips this component, or PreferredSize() would call itself without end. Null if the object
    // has no other component that can be measured.
    Measured* Content() const {
        for (Component* component : Host().Components()) {
            auto* content = dynamic_cast<Measured*>(component);
            if (content && content != this) return content;
        }
        return nullptr;
    }

    // The size needed by all children, including their distances from the edges to which they are anchored.
    float SizeOfChildren(Axis axis) const {
        float largest = 0;
        for (const Object* child : Host().Children()) {
            if (IsFree(*child)) continue;
            Placement placement = child->GetPlacement();
            const float first = Along(placement.anchorMin, axis), last = Along(placement.anchorMax, axis);
            const float at = Along(placement.position, axis);
            // Between two different anchors, sizeDelta is the negated margin: -20 adds 20. A child
            // anchored at 0 adds its position, one anchored at 1 its negated position, so a width
            // of 100 at position -10 needs 110. Other anchors, such as the centre, add nothing.
            const float distance = first != last ? -Along(placement.sizeDelta, axis)
                                   : first == 0  ? at
                                   : last == 1   ? -at
                                                 : 0;
            largest = std::max(largest, PreferredSizeOf(*child, axis) + distance);
        }
        return largest;
    }

    float width_ = -1, height_ = -1;  // below 0: determined by the content
};

// Sets the size of objects that neither a layout nor their anchors determine.
void SettleFree(Object& object, Axis axis) {
    Placement placement = object.GetPlacement();
    const Object* parent = object.Parent();
    const bool isPlaced = parent && parent->Get<Arrangement>() && !IsFree(object);
    // Where the anchors differ, the size follows from the parent and must not be overwritten. The
    // children are visited in either case.
    if (!isPlaced && Along(placement.anchorMin, axis) == Along(placement.anchorMax, axis)) {
        Vector2 size = object.Size();
        Along(size, axis) = PreferredSizeOf(object, axis);
        // Rounds texts up to whole units. The 0.01 keeps a tiny excess from costing a unit: 40.005
        // becomes 40, but 40.02 becomes 41.
        if (object.Get<Text>()) Along(size, axis) = std::ceil(Along(size, axis) - 0.01f);
        object.SetSize(size);
    }
    for (Object* child : object.Children()) SettleFree(*child, axis);
}

// Converts from y up to y down. In a parent of 200 x 100 with its origin in the centre, a centred
// object of 40 x 20 has x = 0 - 20 + 100 = 80 and y = 50 - 0 - 10 = 40.
Rect RectIn(const Object* parent, const Object& object) {
    const Rect own = object.Rectangle();
    if (!parent) return {0, 0, own.width, own.height};
    const Vector2 at = object.LocalPosition();
    const Rect outer = parent->Rectangle();
    return {at.x + own.x - outer.x, outer.YMax() - at.y - own.YMax(), own.width, own.height};
}

// Parents come before their children, so the results match the lines of the tree. Each object must
// have an OwnSize, as it is used without a check.
void Collect(const Object& object, std::vector<MeasuringTree::Measurement>& measurements) {
    measurements.push_back({RectIn(object.Parent(), object), object.Get<OwnSize>()->Needs()});
    for (const Object* child : object.Children()) Collect(*child, measurements);
}

}  // namespace

// The order of the fields matters: the atlas refers to the device and the fonts to the atlas, so
// each must be created before its user and destroyed after it.
struct MeasuringTree::Letters {
    gfx::Recorder device;
    gfx::Atlas atlas{device};
    lettering::Fonts fonts;
    explicit Letters(const std::string& file)
        : fonts(atlas, [&](const std::string& path) {
              return path == lettering::Fonts::Own ? std::optional(file) : std::nullopt;
          }) {}
};

MeasuringTree::MeasuringTree(const std::filesystem::path& font) {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, OwnSize::Describe});
    if (!font.empty()) letters_ = std::make_unique<Letters>(files::Read(font).value());
    lettering::SetFonts(letters_ ? &letters_->fonts : nullptr);
}

MeasuringTree::~MeasuringTree() {
    // Runs before letters_ is destroyed, so the global pointer doesn't outlive the fonts.
    lettering::SetFonts(nullptr);
    FreeDestroyed();
}

std::vector<MeasuringTree::Measurement> MeasuringTree::Measure(std::string_view tree, Vector2 room) const {
    const auto read = Template::Parse("to be measured", tree);
    Object& root = Object::Copy(read->Root(), nullptr);
    for (Axis axis : axes) {  // widths first, since heights depend on them
        SettleFree(root, axis);
        Vector2 size = root.Size();
        // A given room replaces the settled size. With a room of 200 x 0, the width is 200 and the
        // height still comes from the content.
        if (Along(room, axis) > 0) Along(size, axis) = Along(room, axis);
        root.SetSize(size);
        UpdateLayouts();
    }
    std::vector<Measurement> measurements;
    Collect(root, measurements);
    Destroy(root);
    return measurements;
}

MeasuringTree::Lines MeasuringTree::Break(std::string_view text, float size, Vector2 room, bool wraps,
                                          bool fits) const {
    lettering::TextBlock block;
    block.Set(lettering::TheFonts(), text, true, size);
    gfx::Mesh mesh;
    block.Draw({0, 0, room.x, room.y}, {.wraps = wraps, .fits = fits}, mesh);
    Lines lines{.scale = block.Scale()};
    float base = 1;  // initial value that no line can have
    const std::string_view all = block.PlainText();
    const auto& letters = block.Letters();
    for (size_t i = 0; i < letters.size(); ++i) {
        // Letters with the same y share a line. The first letter differs from the initial value
        // and so opens the first line, without which back() below would have nothing to return.
        if (std::exchange(base, letters[i].rect.y) != letters[i].rect.y) lines.texts.emplace_back();
        // A glyph may stand for several characters, as in the ligatures "fi" and "ll".
        const size_t end = i + 1 < letters.size() ? letters[i + 1].from : all.size();
        // If "fi" in "file" is one glyph, it starts at 0 and the next letter at 2, which gives
        // both characters. Characters without a glyph are added to the one before them.
        const std::string_view sign = all.substr(letters[i].from, end - letters[i].from);
        const Rect& rect = letters[i].rect;
        const bool isPicture = sign == lettering::PictureSign;
        lines.texts.back() += isPicture ? "\u2060\u00A0\u00A0\u00A0\u00A0\u2060" : sign;  // blanks of the same width
        if (isPicture) lines.pictures.push_back({lines.texts.size(), rect.x, rect.width});
    }
    return lines;
}
