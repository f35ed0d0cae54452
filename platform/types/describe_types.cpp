/*
 * Describes the small value types that scripts and JSON share: vectors, colors, rectangles, easing
 * curves and times. Each local object names a type and adds its constructors, members or values to
 * it. A member takes part in JSON through the name passed to json(), while jsonAs makes the whole
 * object stand for one of its fields.
 */
#include "platform/base/easing.h"
#include "platform/base/math.h"
#include "platform/base/time.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace pond {

void DescribeBase() {
    Copied<Vector2> vector2("Game.Vector2");
    vector2.constructor<float, float>();
    vector2.field("x", &Vector2::x).json("x");
    vector2.field("y", &Vector2::y).json("y");

    Copied<Vector3> vector3("Game.Vector3");
    vector3.constructor<float, float, float>();
    vector3.field("x", &Vector3::x).json("x");
    vector3.field("y", &Vector3::y).json("y");
    vector3.field("z", &Vector3::z).json("z");

    Copied<Color> color("Game.Color");
    color.constructor<float, float, float, float>();
    color.field("r", &Color::r).json("r");
    color.field("g", &Color::g).json("g");
    color.field("b", &Color::b).json("b");
    color.field("a", &Color::a).json("a");

    Copied<Rect> rect("Game.Rect");
    rect.constructor<float, float, float, float>();
    rect.field("x", &Rect::x).json("x");
    rect.field("y", &Rect::y).json("y");
    rect.field("width", &Rect::width).json("width");
    rect.field("height", &Rect::height).json("height");

    Enumeration<Ease> ease("Game.Ease");
    ease.value("linear", Ease::Linear);
    // The position in this table decides the number: entry i stands for Ease(i + 1), so "inSine"
    // is 1 and "inOutBounce" is 30. The names must therefore keep the order of the enumeration,
    // and the loop's count of 30 must match the table.
    const char* names[] = {"inSine",    "outSine",    "inOutSine",    "inQuad",   "outQuad",   "inOutQuad",
                           "inCubic",   "outCubic",   "inOutCubic",   "inQuart",  "outQuart",  "inOutQuart",
                           "inQuint",   "outQuint",   "inOutQuint",   "inExpo",   "outExpo",   "inOutExpo",
                           "inCirc",    "outCirc",    "inOutCirc",    "inBack",   "outBack",   "inOutBack",
                           "inElastic", "outElastic", "inOutElastic", "inBounce", "outBounce", "inOutBounce"};
    for (int i = 0; i < 30; i++) ease.value(names[i], static_cast<Ease>(i + 1));

    // Both are stored and sent as an integer: their ticks.
    Copied<DateTime> dateTime("System.DateTime");
    dateTime.field("Ticks", &DateTime::ticks);
    // A DateTime appears in JSON as a bare number instead of an object with a Ticks member, and is
    // read back the same way.
    dateTime.jsonAs(&DateTime::ticks);
    Copied<TimeSpan> timeSpan("System.TimeSpan");
    timeSpan.field("Ticks", &TimeSpan::ticks);
    timeSpan.property("TotalSeconds", &TimeSpan::TotalSeconds);
    timeSpan.staticMethod("FromSeconds", &TimeSpan::Seconds);
    timeSpan.jsonAs(&TimeSpan::ticks);

    Class<Owner> owner("System.Owner");
    Class<Json> json("System.Json");
}

}  // namespace pond
