// The descriptions of classes, for code that iterates over them: scripts, JSON, rows, the list of types.
#pragma once
#include <cstddef>
#include <cstdint>
#include <deque>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/types/member.h"

namespace pond {

// A member as seen from a class, which may have inherited it.
struct FoundMember {
    const Member* member;
    ptrdiff_t base;  // offset of the base that declares it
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
    std::vector<Base> bases;     // once complete, also indirect ones
    std::deque<Member> members;  // without inherited ones, in order of description
    std::vector<EnumerationValue> values;
    uint16_t number = 0;  // identifies an enumeration in the values that scripts hold

    // Set at the end of DescribeTypes
    bool isComplete = false;
    std::vector<FoundMember> all;                 // bases first, in order of description
    std::vector<FoundMember> byName;              // sorted; among equal names, the most derived class first
    const void* defaultObject = nullptr;          // a new object, to see whether zero is a member's default
    std::map<int32_t, const Type*> jsonKinds;     // this class and derived ones, by their jsonKind()
    std::vector<JsonHook> beforeJson, afterJson;  // bases first

    std::string_view ShortName() const;
    // Returns all members of a name; several are overloads.
    std::span<const FoundMember> Find(std::string_view name) const;
};

const Type* EnumerationByNumber(uint16_t number);

// Operations on values at an address, by type. Records that can't be copied aren't supported.
void ConstructValue(const Type& type, void* memory);
void CopyValue(const Type& type, void* memory, const void* from);
void DestroyValue(const Type& type, void* value);
bool AreEqual(const Type& type, const void* a, const void* b);

// Converts an address to `base`, which is the type itself or one of its bases; null if it is neither.
void* CastToBase(const Type& type, void* address, const Type& base);
// Completes `type`, `address` and `owner` for an object that is known as a base or interface.
ObjectRef WholeObject(ObjectRef object);
// Returns the whole object behind a pointer of any kind; empty for a null pointer.
ObjectRef ObjectBehind(const Type& pointerType, const void* pointer);
bool PointAt(const Type& pointerType, void* pointer, const ObjectRef& object);

Value ObjectValue(const ObjectRef& object);
// Makes an object with the default constructor, or takes over one that was made by a plain `new`.
ObjectRef MakeShared(const Type& type);
ObjectRef Share(const Type& type, void* object);

void Reset(const Type& type, void* value);  // to 0, "" or an empty list; records that can't be copied stay as they are

// Like SetMember and GetMember in types.h, for a member that was already found.
void SetMember(const FoundMember& found, void* object, const Value& value);
Value GetMember(const FoundMember& found, void* object);
// Returns true if scripts and data may leave out an argument of this type, or pass nil for it.
bool AcceptsNil(const Function& function, const Type& type);
// Calls a method with values from outside C++. Of several overloads, the first one that can take them is called, without
// surplus values at the end. As in C++, a class's own methods hide those of its bases. Throws BadValue, naming class and
// method, if none fits.
void CallMember(const Type& type, void* object, std::string_view name, std::span<const Value> arguments);

// Types that are used in a description but were never described, as "TYPE: CLASS.MEMBER".
std::vector<std::string> UndescribedTypes();
// All descriptions as JSON, one type per line: the content builder checks templates against them.
std::string DescribedTypesAsJson();

}  // namespace pond
