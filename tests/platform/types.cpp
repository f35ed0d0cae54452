#include "platform/base/types.h"

#include <doctest/doctest.h>

#include "platform/base/describe.h"
#include "platform/base/math.h"

namespace {

enum class Color3 : uint8_t { Red, Green = 7 };

struct IShape {
    virtual ~IShape() = default;
    virtual int Sides() const = 0;
};
struct Thing : Owner {
    std::string name = "thing";
    static void Describe();
};
struct Square : Thing, IShape {
    int Sides() const override { return 4; }
    void SetSize(float size) { size_ = size; }
    float Size() const { return size_; }
    bool TryDivide(int by, int& result) { return by != 0 && (result = 12 / by, true); }
    std::string Join(const std::vector<std::string>& parts, std::string_view with) const {
        return fmt::format("{}", fmt::join(parts, with));
    }
    Ref<Thing> other;
    std::shared_ptr<Thing> shared;
    Color3 color = Color3::Red;
    std::map<int, std::string> texts;
    static void Describe();

  private:
    float size_ = 2;
};
struct Hidden : Square {};  // nobody describes it

void Thing::Describe() {
    Class<Thing> c("Test.Thing");
    c.field("name", &Thing::name);
}
void Square::Describe() {
    Class<Square> c("Test.Square");
    c.bases<Thing, IShape>();
    c.property("Size", &Square::Size, &Square::SetSize);
    c.method("TryDivide", &Square::TryDivide);
    c.method("Join", &Square::Join);
    c.field("other", &Square::other);
    c.field("shared", &Square::shared);
    c.field("color", &Square::color);
    c.field("texts", &Square::texts);
}
void DescribeShapes() {
    Square::Describe();
    Thing::Describe();
    Class<IShape> shape("Test.IShape");
    shape.property("Sides", &IShape::Sides);
    Enumeration<Color3> color("Test.Color");
    color.value("Red", Color3::Red);
    color.value("Green", Color3::Green);
    Copied<Vector2> vector("Test.Vector2");
    vector.field("x", &Vector2::x);
}

}  // namespace

TEST_CASE("an object is made, filled and asked by names alone") {
    DescribeTypes({DescribeShapes});
    const Type* type = FindType("Test.Square");
    REQUIRE(type);
    CHECK(FindType("Square") == type);
    std::unique_ptr<Square> square(static_cast<Square*>(type->description->make()));
    Thing other;
    SetMember(*type, square.get(), "name", "box");
    SetMember(*type, square.get(), "Size", 3);
    SetMember(*type, square.get(), "color", "Green");
    SetMember(*type, square.get(), "other", &other);
    SetMember(*type, square.get(), "texts", std::map<int, std::string>{{1, "one"}});
    CHECK(square->name == "box");
    CHECK(square->Size() == 3);
    CHECK(square->color == Color3::Green);
    CHECK(square->other.operator->() == &other);
    CHECK(square->texts[1] == "one");
    CHECK(GetMember(*type, square.get(), "Sides").To<int>() == 4);  // through an interface that lies elsewhere
    CHECK_THROWS_WITH_AS(SetMember(*type, square.get(), "colour", 1), "Test.Square has no 'colour'", BadValue);
    CHECK_THROWS_WITH_AS(SetMember(*type, square.get(), "name", 1),
                         "Test.Square.name: couldn't cast type 'System.Int32' to 'System.String'", BadValue);
    CHECK_THROWS_AS(SetMember(*type, square.get(), "Sides", 1), BadValue);
}
