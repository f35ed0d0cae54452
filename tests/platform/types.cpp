/*
 * Checks that objects can be created, filled, read and listed by the names under which their types
 * were described, and how a Value converts what is passed in between. The small family of classes
 * covers two base classes, a type that is still incomplete when it is used, and a class without a
 * description. Tests that work with names call DescribeTypes first, then find a Type and reach
 * members through it and a pointer to the object. Conversions of plain numbers need no
 * descriptions.
 */
#include "platform/types/types.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include <cmath>

#include "platform/types/describe.h"
#include "platform/types/description.h"

using namespace pond;

namespace {

// The gap between the values shows whether names are mapped to the real numbers or merely to their
// positions.
enum class Color3 : uint8_t { Red, Green = 7 };

struct IShape {
    virtual ~IShape() = default;
    virtual int Sides() const = 0;
};
struct Thing : Owner {
    std::string name = "thing";
    static void Describe();
};
struct Later;  // only declared where it is described
// The two bases lie at different addresses within a Square, so a pointer must be adjusted, not
// just reinterpreted, where it is used as an IShape.
struct Square : Thing, IShape {
    int Sides() const override { return 4; }
    void SetSize(float size) { size_ = size; }
    float Size() const { return size_; }
    // Leaves result untouched if by is 0, and otherwise divides as integers: 5 gives 2.
    bool TryDivide(int by, int& result) {
        if (by != 0) result = 12 / by;
        return by != 0;
    }
    std::string Join(const std::vector<std::string>& parts, std::string_view with) const {
        return fmt::format("{}", fmt::join(parts, with));
    }
    Ref<Thing> other;
    Ref<Later> later;
    std::shared_ptr<Thing> shared;
    Color3 color = Color3::Red;
    std::map<int, std::string> texts;
    static void Describe();

  private:
    float size_ = 2;
};

void Thing::Describe() {
    Class<Thing> c("Test.Thing");
    c.field("name", &Thing::name);
}
void Square::Describe() {
    Class<Square> c("Test.Square");
    c.bases<Thing, IShape>();
    // size_ is private, so the member is reached by its getter and setter instead of a pointer to
    // the field.
    c.property("Size", &Square::Size, &Square::SetSize);
    c.method("TryDivide", &Square::TryDivide);
    c.method("Join", &Square::Join);
    c.field("other", &Square::other);
    // Later is still incomplete here, so describing a Ref to it must not require its definition.
    c.field("later", &Square::later);
    c.field("shared", &Square::shared);
    c.field("color", &Square::color);
    c.field("texts", &Square::texts);
}
struct Later : Thing {};
struct Hidden : Square {};  // not described

// Derived classes deliberately come before their base Thing, so a description may name a base that
// is described afterwards.
void DescribeShapes() {
    Class<Later> later("Test.Later");
    later.bases<Thing>();
    Square::Describe();
    Thing::Describe();
    Class<IShape> shape("Test.IShape");
    // Without a setter the property can be read but not set.
    shape.property("Sides", &IShape::Sides);
    Enumeration<Color3> color("Test.Color");
    color.value("Red", Color3::Red);
    color.value("Green", Color3::Green);
}

}  // namespace

TEST_CASE("objects are created, filled and read by names alone") {
    DescribeTypes({DescribeShapes});
    const Type* type = FindType("Test.Square");
    REQUIRE(type);
    CHECK(FindType("Square") == type);
    // The pointer from make is cast directly to Square, so it has to point to the beginning of the
    // whole object. The test owns it from here on.
    std::unique_ptr<Square> square(static_cast<Square*>(type->description->make()));
    Thing other;
    // The name is found although it is described in the base class Thing.
    SetMember(*type, square.get(), "name", "box");
    // Values are converted to the type of the member: the integer becomes a float here, and the
    // text below an enumeration value.
    SetMember(*type, square.get(), "Size", 3);
    SetMember(*type, square.get(), "color", "Green");
    SetMember(*type, square.get(), "other", &other);
    SetMember(*type, square.get(), "texts", std::map<int, std::string>{{1, "one"}});
    CHECK(square->name == "box");
    CHECK(square->Size() == 3);
    CHECK(square->color == Color3::Green);
    CHECK(square->other.operator->() == &other);
    CHECK(square->texts[1] == "one");
    CHECK(GetMember(*type, square.get(), "Sides").To<int>() == 4);  // through an interface at another address
    CHECK_THROWS_WITH_AS(SetMember(*type, square.get(), "colour", 1), "Test.Square has no 'colour'", BadValue);
    CHECK_THROWS_WITH_AS(SetMember(*type, square.get(), "name", 1),
                         "Test.Square.name: couldn't cast type 'System.Int32' to 'System.String'", BadValue);
    CHECK_THROWS_AS(SetMember(*type, square.get(), "Sides", 1), BadValue);
}

TEST_CASE("a type that is used but not described is detected") {
    DescribeTypes({DescribeShapes});
    struct Forgotten {};
    struct User {
        std::vector<std::shared_ptr<Forgotten>> list;
    };
    // The plus turns the lambda into a plain function pointer.
    DescribeTypes({+[] {
        Class<User> c("Test.User");
        c.field("list", &User::list);
    }});
    // The list may contain other lines, and a local type may have a prefix before its name, so
    // only the end is compared. Forgotten must be found through both the vector and the shared
    // pointer.
    CHECK(std::ranges::any_of(UndescribedTypes(), [](const std::string& line) {
        return line.ends_with("Forgotten: used by Test.User.list");
    }));
}

TEST_CASE("the list of types contains what the content builder needs") {
    DescribeTypes({DescribeShapes});
    const std::string list = DescribedTypesAsJson();
    CHECK(list.find(R"({"name":"Test.Color","values":{"Red":0,"Green":7}})") != std::string::npos);
    // Fields inherited from Thing come before those of Square. The text stops at a comma, so
    // fields added after later don't break this check.
    CHECK(list.find(
              R"({"name":"Test.Square","bases":["Test.Thing","Test.IShape"],"component":false,"constructible":true,)"
              R"("fields":[{"name":"name","kind":"text"},{"name":"other","kind":"reference","type":"Test.Thing"},)"
              R"({"name":"later","kind":"reference","type":"Test.Later"},)") != std::string::npos);
    CHECK(list.find(R"({"name":"texts","kind":"map","element":{"kind":"text"},"key":{"kind":"integer"}})") !=
          std::string::npos);
}

TEST_CASE("numbers are converted by rounding to even, and must be in range") {
    // Halves go to the even neighbour: 2.5 becomes 2, but 3.5 becomes 4.
    CHECK(Value(2.5).To<int>() == 2);
    CHECK(Value(3.5).To<int>() == 4);
    // A power of two is exact in a float, so the comparison needs no tolerance.
    CHECK(Value(int64_t{1} << 40).To<float>() == std::ldexp(1.0f, 40));
    CHECK_THROWS_WITH_AS(Value(int64_t{1} << 40).To<int>(), "couldn't cast type 'System.Int64' to 'System.Int32'",
                         BadValue);
    CHECK_THROWS_AS(Value(-1).To<uint8_t>(), BadValue);
    CHECK_THROWS_AS(Value("5").To<int>(), BadValue);
    // NaN has no place in any range of integers, so a check of the limits has to refuse it too.
    CHECK_THROWS_AS(Value(std::nan("")).To<int>(), BadValue);
    CHECK(Value(std::vector<int>{1, 2}).To<std::vector<double>>() == std::vector{1.0, 2.0});
}

TEST_CASE("references are assigned completely or not at all") {
    DescribeTypes({DescribeShapes});
    const Type* type = FindType("Test.Square");
    Square square;
    Later later;
    Thing thing;
    SetMember(*type, &square, "later", &later);
    CHECK(square.later.Get() == &later);
    // A Thing isn't necessarily a Later, so a pointer to the wrong class is refused instead of
    // being cast blindly.
    CHECK_THROWS_AS(SetMember(*type, &square, "later", &thing), BadValue);
    // An empty value clears a reference.
    SetMember(*type, &square, "later", Value());
    CHECK(!square.later);

    // A Ref converts to a shared pointer if the object is owned by one.
    auto service = Make<Thing>();
    SetMember(*type, &square, "shared", service.get());
    CHECK(square.shared == service);
    // This one lives on the stack without a shared owner. A new shared pointer to it would later
    // delete what was never allocated.
    CHECK_THROWS_AS(SetMember(*type, &square, "shared", &thing), BadValue);

    Hidden hidden;  // treated as its nearest described base class
    SetMember(*type, &square, "other", static_cast<Thing*>(&hidden));
    CHECK(square.other.Get() == &hidden);
}

TEST_CASE("a value holds objects by their dynamic type") {
    DescribeTypes({DescribeShapes});
    auto square = std::make_shared<Square>();
    Value value = std::shared_ptr<Thing>(square);
    // Thing and IShape are unrelated, so this works only because the value knows that the object
    // is a Square.
    CHECK(value.Is<IShape*>());
    CHECK(value.To<std::shared_ptr<IShape>>()->Sides() == 4);
    // A plain pointer doesn't keep the object alive. The Square lives until both square and value
    // have let go of it, and then the copy must notice as well.
    Value weak = square.get();
    Value copy = weak;
    square.reset();
    value = Value();
    CHECK(copy.IsNothing());
    CHECK(!copy.To<Ref<Thing>>());
}
