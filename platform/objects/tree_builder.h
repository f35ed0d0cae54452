// Builds the objects from a template's text: first all objects, then the references between them.
#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/objects/template.h"
#include "platform/types/json.h"

namespace pond {

class TreeBuilder {
  public:
    explicit TreeBuilder(Template& result) : template_(result) {}
    void Build(std::string_view text);

  private:
    struct Reference {
        const Type* type;  // of the field
        void* address;
        std::string target;
        const Object* root;       // that the path in `target` starts from
        std::string path, field;  // for messages
    };

    void BuildLine(const Json& line);
    void BuildComponent(Object& object, const Json& description);
    void Fill(const Type& type, void* value, const Json& json, const std::string& field);
    void FillList(const Type& type, void* list, const Json& json, const std::string& field);
    void FillMap(const Type& type, void* map, const Json& json, const std::string& field);
    void FillRecord(const Type& type, void* record, const Json& json, const std::string& field);
    void Resolve(const Reference& reference);
    Object* FindTarget(const Reference& reference);
    void LogProblem(std::string_view what) const;

    Template& template_;
    std::unordered_map<std::string, Object*> byPath_;
    std::vector<Reference> references_;
    std::string path_;        // of the object that is being built
    Object* root_ = nullptr;  // the root above it
};

}  // namespace pond
