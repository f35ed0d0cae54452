/*
 * Adds typed reading, logging and the reporting of storage failures to the plain connection.
 * Results go either into untyped columns or, through ReadModels(), into objects whose type
 * descriptions name the column of each member. Every typed cell passes through ReadCell(), which
 * deals with NULL and optional types and leaves the conversion to CellToValue() and, for texts,
 * TextToValue(). Failures reach OnError(), which logs them and tells the error handler if the
 * storage is to blame.
 */
#include "engine/database/sqlite_connection.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include "engine/database/database_error_handler.h"
#include "engine/database/database_files.h"
#include "platform/base/numbers.h"
#include "platform/base/texts.h"
#include "platform/types/description.h"

namespace DeduzUrazod {
namespace {

const VortaLog& Log() {
    // Created at the first use, so it doesn't depend on the order in which global objects are
    // initialized.
    static const VortaLog log = LogManager::GetLogger("SqliteConnection");
    return log;
}

template <class T>
bool ConvertNumber(std::string_view text, const Type& type, void* target) {
    // Parses into a wide type first and leaves the step to the member's own type to Convert().
    // Text that is no number returns false before the target is touched.
    const auto number = ParseNumber<T>(text);
    return number && Convert(typeOf<T>, &*number, type, target);
}

std::string WholeText(const db::Row& row, int column) { return std::string(row.Text(column)); }

Value UntypedCell(const db::Row& row, int column) {
    switch (row.KindOf(column)) {
        case db::Kind::Integer:
            // Without a described type, the column's name decides the width. A query that can
            // return more than 32 bits must name its column with the ending "_long": 4294967297
            // would otherwise arrive as 1.
            if (row.Name(column).ends_with("_long")) return row.Integer(column);
            return static_cast<int32_t>(row.Integer(column));
        case db::Kind::Real: return row.Real(column);
        case db::Kind::Null: return {};
        default: return WholeText(row, column);
    }
}

StorageProblem ProblemOf(const db::Error& error) {
    // Tested before the system's error, since SQLite can report a full database without one.
    if (error.Primary() == SQLITE_FULL) return StorageProblem::Full;
    switch (error.system) {
        // Without an error from the system, only a file that can't be opened concerns the storage.
        // Faults in the SQL itself end here as None and aren't reported to the player's side.
        case 0: return error.Primary() == SQLITE_CANTOPEN ? StorageProblem::Refused : StorageProblem::None;
        case ENOSPC:
        case EDQUOT: return StorageProblem::Full;
        case EMFILE:
        case ENFILE: return StorageProblem::TooManyFiles;
        default: return StorageProblem::Refused;
    }
}

// The members of a class that a result fills, with the indices of their columns.
struct Mapping {
    std::vector<std::pair<int, FoundMember>> columns;
    std::string missing;

    Mapping(const db::Row& row, const Type& type) {
        // Looks up each member by name, so the order of the columns in the query doesn't matter.
        // If two columns share a name, the first is taken. Columns that no member asks for are
        // ignored.
        for (const FoundMember& found : type.description->all) {
            if (!found.member->column) continue;
            int column = 0;
            while (column < row.Columns() && row.Name(column) != found.member->column) column++;
            if (column < row.Columns())
                columns.emplace_back(column, found);
            else
                missing += (missing.empty() ? "" : ", ") + std::string(found.member->column);
        }
    }
};

}  // namespace

bool TextToValue(std::string_view text, const Type& type, void* target) {
    if (type.kind == Kind::Text) {
        *static_cast<std::string*>(target) = text;
        return true;
    }
    if (type.kind == Kind::Bool) {
        // Accepts both words in any case and nothing else. The text "1" is therefore rejected,
        // while a cell with the integer 1 is handled by CellToValue() and gives true.
        bool isTrue = EqualIgnoringCase(text, "True");
        if (!isTrue && !EqualIgnoringCase(text, "False")) return false;
        *static_cast<bool*>(target) = isTrue;
        return true;
    }
    if (type.kind == Kind::Float || type.kind == Kind::Double) return ConvertNumber<double>(text, type, target);
    if (IsInteger(type.kind)) return ConvertNumber<int64_t>(text, type, target);
    std::string whole(text);
    return Convert(typeOf<std::string>, &whole, type, target);
}

bool CellToValue(const db::Row& row, int column, const Type& type, void* target) {
    // Serves integers and reals alike. Bool is handled here, where any number but 0 is true, and a
    // text member takes the row's own text of the number.
    const auto convert = [&](auto cell) {
        if (type.kind == Kind::Bool) {
            *static_cast<bool*>(target) = cell != 0;
            return true;
        }
        if (type.kind != Kind::Text) return Convert(typeOf<decltype(cell)>, &cell, type, target);
        *static_cast<std::string*>(target) = row.Text(column);
        return true;
    };
    switch (row.KindOf(column)) {
        // The target keeps its value, so a member keeps the default of its class.
        case db::Kind::Null: return false;
        case db::Kind::Integer: return convert(row.Integer(column));
        case db::Kind::Real: return convert(row.Real(column));
        default: return TextToValue(row.Text(column), type, target);
    }
}

bool SqliteConnection::ReadCell(const db::Row& row, int column, const Type& type, void* target) {
    const bool isNull = row.KindOf(column) == db::Kind::Null;
    // NULL is a valid value for an optional and leaves it as it was, which is empty in a new
    // object. Otherwise the element inside it is read by the same rules.
    if (type.kind == Kind::Optional) return isNull || ReadCell(row, column, *type.element, type.optional->fill(target));
    // NULL for any other type returns false without a log entry; only a value that can't be
    // converted is logged.
    if (isNull) return false;
    if (CellToValue(row, column, type, target)) return true;
    Log().Error("Can't map property by index \"{}\". '{}' is no {}", column, row.Text(column), TypeName(type));
    return false;
}

std::string SqliteConnection::GetVersionString() { return std::string("SQLite ver. ") + sqlite3_libversion(); }

bool SqliteConnection::Open(const std::filesystem::path& file, db::Access access, LogLevel logLevel) {
    // Has to come before SQLite opens the file, since files must not be exchanged under an open
    // connection.
    DatabaseFileHandler::FinishReplacement(file);
    if (!Connection::Open(file, access)) return false;
    Log().Info(logLevel, "Open connection by path: '{}'", file.string());
    return true;
}

bool SqliteConnection::Close(LogLevel logLevel) {
    // Taken before closing, because the log entry is written afterwards. Closing a connection that
    // isn't open returns false and logs nothing.
    std::string file = File().string();
    if (!IsOpen() || !Connection::Close()) return false;
    Log().Info(logLevel, "Connection closed by path: '{}'", file);
    return true;
}

void SqliteConnection::OnError(const db::Error& error) {
    const char* name = sqlite3_errstr(error.code);
    // Damage is logged but not passed to the handler as a storage problem, since the disk itself
    // may be in order.
    if (error.Primary() == SQLITE_CORRUPT) return Log().Error("Error [{}]", name);
    Log().Error("Error [{}] - {}", name, error.text);
    const StorageProblem problem = ProblemOf(error);
    auto* handler = DatabaseErrorHandler::Instance();
    // There may be no handler, in which case the failure is only logged.
    if (handler && problem != StorageProblem::None) handler->StorageFailed(problem);
}

db::Result<void> SqliteConnection::ReadEach(const db::Query& query, int columns, const RowHandler& each) {
    // The second callback has to run before the first row, as it decides whether rows are passed
    // on. Where one column is expected, more are only worth a warning. With any other expected
    // number a mismatch drops all rows, yet the read itself still counts as successful.
    bool isSuitable = true;
    return Read(query, [&](const db::Row& row) {
        if (isSuitable) each(row);
    }, [&](const db::Row& row) {
        if (row.Columns() == columns) return;
        if (columns == 1) return Log().Warning("Query result contains more than one column.");
        isSuitable = false;
        Log().Error("ReadRowsToDictionary incorrect column count {}", row.Columns());
    });
}

db::Result<ColumnTable> SqliteConnection::ReadColumnsToDictionary(const db::Query& query) {
    ColumnTable table;
    // Filled before the first row, so names are looked up once and not for each cell. The pointers
    // need a table whose values stay in place while further columns are added. Two columns with
    // the same name share one list.
    std::vector<std::vector<Value>*> columns;
    auto read = Read(query, [&](const db::Row& row) {
        for (size_t i = 0; i < columns.size(); i++) columns[i]->push_back(UntypedCell(row, static_cast<int>(i)));
    }, [&](const db::Row& row) {
        for (int i = 0; i < row.Columns(); i++) columns.push_back(&table[std::string(row.Name(i))]);
    });
    if (!read) return std::unexpected(read.error());
    return table;
}

db::Result<void> SqliteConnection::ReadModels(const db::Query& query, const Type& type, bool isAllExpected,
                                              const std::function<void*()>& add) {
    std::optional<Mapping> mapping;
    return Read(query, [&](const db::Row& row) {
        // The members are matched to columns once, at the first row, and reused for the others. A
        // query without rows therefore logs no missing columns.
        if (!mapping) {
            mapping.emplace(row, type);
            if (isAllExpected && !mapping->missing.empty()) {
                Log().Error("Query \"{}\" not filled all model \"{}\" properties: {}", query.Text(), TypeName(type),
                            mapping->missing);
            }
        }
        void* model = add();
        for (const auto& [column, found] : mapping->columns) {
            // A plain field is written in place, at the offset of its base class plus its own. A
            // member without an address is read into a temporary value and set only if that
            // succeeded, so NULL doesn't call its setter unless its type is optional.
            if (found.member->is == Member::Is::Field) {
                void* field = static_cast<std::byte*>(model) + found.base + found.member->offset;
                ReadCell(row, column, *found.member->type, field);
            } else {
                Value value = Value::DefaultOf(*found.member->type);
                if (ReadCell(row, column, *found.member->type, value.Address())) SetMember(found, model, value);
            }
        }
    });
}

std::string CodeName(int code) {
    static constexpr const char* names[] = {
        "Ok",        "Error",      "Internal", "Perm",     "Abort", "Busy",     "Locked",   "Nomem", "Readonly",
        "Interrupt", "Ioerr",      "Corrupt",  "Notfound", "Full",  "Cantopen", "Protocol", "Empty", "Schema",
        "Toobig",    "Constraint", "Mismatch", "Misuse",   "Nolfs", "Auth",     "Format",   "Range", "Notadb"};
    // Extended codes, which distinguish reading from writing. All others have the name of their primary code.
    static constexpr const char* ioErrors[] = {"", "Read", "ShortRead", "Write", "Fsync", "DirFsync", "Truncate"};
    // Splits an extended code: 778 is 3 * 256 + 10, so primary is 10, detail is 3, and the name
    // becomes "IoerrWrite". A plain 10 has detail 0 and stays "Ioerr".
    const size_t primary = code & 0xff, detail = code >> 8;
    if (primary == SQLITE_IOERR && detail < std::size(ioErrors)) return std::string("Ioerr") + ioErrors[detail];
    // The position in the table is the code, so entries must not be moved or left out. Codes
    // beyond it, such as 100, are returned as digits.
    return primary < std::size(names) ? names[primary] : fmt::to_string(code);
}

}  // namespace DeduzUrazod
