/*
 * Runs a query and reduces its table to a single value, which is empty both on an error and when
 * there is nothing to return, so `error` tells the two apart.
 */
#include "engine/extras/database/result_reader.h"

#include "engine/logging/logger.h"
#include "platform/types/description.h"

namespace DeduzUrazod {

static const VortaLog log = LogManager::GetLogger("ResultReader");

Value ResultReader::ReadSingle(const db::Query& query, std::string_view column, const Type& type, bool& error) {
    const auto table = DataRequesterLocal::GetDataByQuery(query);
    error = !table;
    // The size counts columns: two of them give an empty value without an error.
    if (error || table->size() != 1) return {};
    const auto cells = table->find(column);
    error = true;
    if (cells == table->end()) {
        log.Error("GetSingleResult. Column {} is not found in result", column);
        return Value();
    }
    if (cells->second.size() > 1) {
        log.Error("GetSingleResult. Incorrect result items count {}", cells->second.size());
        return Value();
    }
    Value value = cells->second.empty() ? Value() : cells->second.front();
    // Null fits any type; otherwise both must be the same type object.
    error = !value.IsNothing() && &value.GetType() != &type;
    if (!error) return value;
    log.Error("GetSingleResult. Incorrect type \"{}\". Expected type \"{}\"", ShortName(value.GetType()),
              ShortName(type));
    return {};
}

}  // namespace DeduzUrazod
