/*
 * Offers the engine's free functions to scripts as static members of one class, and a few object
 * helpers as members of a second. Most functions are registered directly. Wrappers step in where a
 * script's call differs from C++: optional arguments, overloads, a varying number of parts, Lua
 * tables that count from 1, or matrices. Random numbers and the current time come from
 * TheEnvironment() at the time of the call. DescribeUtils() creates the class once and passes it
 * through the helpers, which all add to the same description.
 */
#include <numeric>
#include <stdexcept>

#include "engine/core/conversions.h"
#include "engine/core/parsing.h"
#include "engine/core/paths.h"
#include "engine/core/utils.h"
#include "platform/lua/state.h"
#include "platform/objects/object.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"

namespace DeduzUrazod::Utils {
namespace {

// Has no content: Class<> needs a type to which the static functions can be attached.
struct Utils {};

// Adds an object and everything below it, in drawing order.
void AddAll(Object& object, std::vector<Ref<Object>>& all) {
    // The object comes before its children, so the root is the first element; AllObjectsOf relies
    // on this.
    all.emplace_back(&object);
    for (Object* child : object.Children()) AddAll(*child, all);
}

// A missing part has no data, unlike an empty one.
std::string_view ViewOf(const std::string& part) { return part; }
// The view points into the caller's string, which must outlive it. An absent part gives a view
// whose data() is null, which `join` can tell from an empty text.
std::string_view ViewOf(const std::optional<std::string>& part) { return part ? *part : std::string_view(); }

// Joins up to five parts.
template <std::string (*join)(std::initializer_list<std::string_view>), class Part>
std::string Join(const Part& first, const Part& second, const std::optional<std::string>& third,
                 const std::optional<std::string>& fourth, const std::optional<std::string>& fifth) {
    // Joins step by step: "a", "b" and "c" become join("a", "b"), and that result is joined with
    // "c". The first two parts are passed on even if absent, while absent later ones are skipped,
    // so a fourth part counts even without a third.
    std::string all = join({ViewOf(first), ViewOf(second)});
    for (const auto* part : {&third, &fourth, &fifth}) {
        if (*part) all = join({all, **part});
    }
    return all;
}

// Returns an index with a probability by weight, or -1. A known sum of the weights saves adding them up.
int GetRandomElementIndex(const std::vector<int>& weights, int sum) {
    // A negative sum means unknown. A sum that is passed must be the true total: a larger one can
    // draw past the last weight and give -1, a smaller one cuts the chances of the last elements.
    // A total of 0, as for an empty list, gives -1 without drawing.
    if (sum < 0) sum = std::accumulate(weights.begin(), weights.end(), 0);
    int drawn = sum > 0 ? TheEnvironment().random.Range(0, sum) : 0;
    for (size_t i = 0; sum > 0 && i < weights.size(); ++i) {
        // With weights 2, 0, 3 and 3 drawn, the rest goes 1, 1, -2, so index 2 is returned. A
        // weight of 0 can't bring the rest below zero, so its element is never chosen.
        drawn -= weights[i];
        if (drawn < 0) return static_cast<int>(i);
    }
    return -1;
}

// Shuffles the elements of a table from `begin` up to `end`, counted from 0.
void RandomShuffle(const std::shared_ptr<LuaTable>& list, int begin, int end) {
    // Tables count from 1, so position `end` holds the last element of the range. For `begin` 0
    // and `end` 3 this looks at element 3. An empty range passes and changes nothing.
    if (begin < 0 || (begin < end && list->Get(end).IsNothing()))
        throw std::out_of_range("RandomShuffle: the range exceeds the list");
    for (int i = begin; i < end && i + 1 < end; ++i) {
        // Each place draws from the elements not yet placed, itself included, so an element may
        // stay where it is. Drawing from the whole range each time would make some orders likelier
        // than others.
        const int other = TheEnvironment().random.Range(i, end);
        const Value element = list->Get(i + 1);
        list->Set(i + 1, list->Get(other + 1));
        list->Set(other + 1, element);
    }
}

void DescribePaths(Class<Utils>& c) {
    // PathCombine needs its first two parts, whereas UriCombine accepts absent ones; hence the
    // different part types.
    c.staticMethod("PathCombine", &Join<PathCombine, std::string>);
    c.staticMethod("UriCombine", &Join<UriCombine, std::optional<std::string>>);
    c.staticMethod("GetCanonicalPath", &GetCanonicalPath);
    c.staticMethod("MakeRelativePath", &MakeRelativePath);
    c.staticMethod("AddTailToDirectoryPath", &AddTailToDirectoryPath);
    c.staticMethod("GetPpuValueFromFilePathName", &GetPpuValueFromFilePathName);
}

void DescribeNumbers(Class<Utils>& c) {
    using Part = bool(std::string_view, int, int, int&);
    using Whole = bool(std::string_view, int&);
    // The casts pick one overload each. Both get the same script name and differ in their
    // arguments.
    c.staticMethod("Int32TryParseFast", static_cast<Whole*>(&Int32TryParseFast)).optional();
    c.staticMethod("Int32TryParseFast", static_cast<Part*>(&Int32TryParseFast)).optional();
    c.staticMethod("Int32ParseFast", +[](std::string_view value) { return Int32ParseFast(value); }).optional();
    c.staticMethod("Int32ParseFast", +[](std::string_view value, int startIndex, int length) {
        return Int32ParseFast(value, startIndex, length);
    }).optional();
    c.staticMethod("FloatTryParseFast", &FloatTryParseFast).optional();
    c.staticMethod("FloatParseFast", &FloatParseFast).optional();
    // A wrapper, since the generator must be fetched at each call and not once at registration.
    c.staticMethod("RandomRange", +[](int min, int max) { return TheEnvironment().random.Range(min, max); });
    c.staticMethod("GetRandomElementIndex", &GetRandomElementIndex);
    c.staticMethod("RandomShuffle", &RandomShuffle);
    c.staticMethod("LinearToDb", &LinearToDb);
    c.staticMethod("DbToLinear", &DbToLinear);
}

void DescribePoints(Class<Utils>& c) {
    c.staticProperty("vector2Half", +[] { return Vector2(0.5f, 0.5f); });
    c.staticMethod("RotatePoint", &RotatePoint);
    c.staticMethod("CanvasToScreenPoint", &CanvasToScreenPoint);
    c.staticMethod("ScreenToCanvasPoint", &ScreenToCanvasPoint);
    c.staticMethod("CanvasToWorldPoint", &CanvasToWorldPoint);
    c.staticMethod("WorldToCanvasPoint", &WorldToCanvasPoint);
}

void DescribeExtensions() {
    struct DeduzUrazodExtensions {};
    Class<DeduzUrazodExtensions> c("DeduzUrazod.DeduzUrazodExtensions");
    c.staticMethod("SetPivot", +[](Object& object, Vector2 pivot) { object.MovePivot(pivot); });
    c.staticMethod("RectRelativeTo", +[](const Object& object, const Object& to) { return object.RectangleIn(to); });
    // Scripts have no matrices, so they get a function that converts points.
    c.staticMethod("TransformTo", +[](const Object& from, const Object& to) {
        // The matrix is computed once, when TransformTo is called. The returned function keeps its
        // own copy, so it doesn't follow objects that move later; a script must then ask for a new
        // one.
        return Func<Vector2, Vector2>([matrix = from.MatrixTo(to)](Vector2 point) { return matrix.Apply(point); });
    });
}

}  // namespace

void DescribeUtils() {
    DescribeExtensions();
    // One object for all three helpers and the lines below, so everything lands in a single class
    // for scripts.
    Class<Utils> c("DeduzUrazod.Utils");
    DescribePaths(c);
    DescribeNumbers(c);
    DescribePoints(c);
    c.staticProperty("IsNetworkReachable", &IsNetworkReachable);
    c.staticMethod("InvokeWithDelay", &InvokeWithDelay);
    c.staticMethod("CheckInternetReachabilityAsync", &CheckInternetReachabilityAsync);
    c.staticMethod("IsButtonInteractable", &IsButtonInteractable);
    // The script name differs from the C++ function, so a search for one doesn't find the other.
    c.staticMethod("IsRaycastEnabled", &TakesPointer);
    c.staticMethod("AllObjectsOf", +[](Object& root, bool includingRoot) {
        std::vector<Ref<Object>> all;
        AddAll(root, all);
        // Safe to erase without a check for emptiness, as AddAll() has put at least the root
        // there.
        if (!includingRoot) all.erase(all.begin());
        return all;
    });
    c.staticMethod("CompareVersions", &CompareVersions).optional();
    c.staticMethod("Vector2TryParse", &Vector2TryParse);
    c.staticMethod("TryParseIso8601Duration", &TryParseIso8601Duration).optional();
    c.staticMethod("TimeSecondsToString", &TimeSecondsToString);
    c.staticProperty("UnixEpoch", +[] { return DateTime::FromUnix(0); });
    c.staticMethod("UtcUnixTime",
                   +[](std::optional<DateTime> time) { return UtcUnixTime(time.value_or(TheEnvironment().UtcNow())); });
    // Without a time, the current UTC time is used, as in UtcUnixTime above.
    c.staticMethod("UtcUnixTimeAsLong", +[](std::optional<DateTime> time) {
        return UtcUnixTimeAsLong(time.value_or(TheEnvironment().UtcNow()));
    });
    c.staticMethod("ColorFromHex", &ColorFromHex);
    c.staticMethod("ColorFromInt", &ColorFromInt);
}

}  // namespace DeduzUrazod::Utils
