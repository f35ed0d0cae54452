// The description of a class, for those who walk through it: scripts, JSON, rows, the list of types.
#pragma once
#include "platform/types/member.h"

// A member as a class has it: it may come from a base.
struct FoundMember {
    const Member* member;
    ptrdiff_t base;  // from the object's address to that of the base
};

struct EnumerationValue {
    const char* name;
    int32_t value;
};

struct Description : ClassFacts {
    struct Base {
        const Type* type;
        ptrdiff_t offset;
    };
    struct JsonHook {
        void (*call)(void* object);
        ptrdiff_t base;
    };
    const Type* type = nullptr;
    std::string name;            // "Game.MergeGames.BoardItem"
    std::vector<Base> bases;     // in the end also the bases' bases
    std::deque<Member> members;  // its own, in order of description
    std::vector<EnumerationValue> values;
    uint16_t number = 0;  // of an enumeration: scripts carry it in each value

    // When DescribeTypes is done
    bool isComplete = false;
    std::vector<FoundMember> all;                 // bases first, in order of description
    std::vector<FoundMember> byName;              // sorted; among equal names the nearest class first
    const void* untouched = nullptr;              // a new object, to see which zeros are defaults
    std::map<int32_t, const Type*> jsonKinds;     // classes with a mark that are this one or derive from it
    std::vector<JsonHook> beforeJson, afterJson;  // bases first

    std::string_view ShortName() const;
    // All of one name: several are overloads.
    std::span<const FoundMember> Find(std::string_view name) const;
};

const Type* EnumerationByNumber(uint16_t number);

// Values at an address, by their type. A record that can't be copied is none of these.
void ConstructValue(const Type& type, void* place);
void CopyValue(const Type& type, void* place, const void* from);
void DestroyValue(const Type& type, void* value);
bool AreEqual(const Type& type, const void* a, const void* b);

// The address as `base`, which is the type itself or one of its bases; null when it isn't.
void* CastToBase(const Type& type, void* address, const Type& base);
// Completes `type`, `address` and `owner` for an object that is known as a base or interface.
ObjectRef WholeObject(ObjectRef object);
// The object behind a pointer of any kind, complete; empty for an empty one.
ObjectRef ObjectBehind(const Type& pointerType, const void* pointer);
bool PointAt(const Type& pointerType, void* pointer, const ObjectRef& object);

Value ObjectValue(const ObjectRef& object);
// A new object made without arguments, or one that was made by a plain `new`.
ObjectRef MakeShared(const Type& type);
ObjectRef Share(const Type& type, void* made);

void Reset(const Type& type, void* value);  // to 0, "", an empty list; records that can't be copied stay

// The same as SetMember and GetMember, for a member that was found already.
void SetMember(const FoundMember& found, void* object, const Value& value);
Value GetMember(const FoundMember& found, void* object);
// Calls a method with values from elsewhere; of several the first that can take them. As in C++, a class's own hide those
// of its bases. Optional arguments at the end may be left out. Throws BadValue, naming class and method, where none fits.
void CallMember(const Type& type, void* object, std::string_view name, std::span<const Value> arguments);

// Types that a description uses and nobody described, as "TYPE: CLASS.MEMBER".
std::vector<std::string> UndescribedTypes();
// All descriptions as JSON, one type a line: the content builder checks templates against them.
std::string DescribedTypesAsJson();
