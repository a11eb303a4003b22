#include "chat/store/DbAccess.h"

#include "collections/Singleton.h"
#include "engine/core/Log.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include <filesystem>

namespace game {
namespace {

constexpr int busyMilliseconds = 1000;

using Prepared = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

// A mistake in a statement gives SQLITE_ERROR, but so does any statement when the file's schema can't be read.
bool TellsOfDamage(sqlite3* connection, int code) {
    if (code == SQLITE_ERROR) code = sqlite3_exec(connection, "SELECT 1 FROM sqlite_master", nullptr, nullptr, nullptr);
    return code == SQLITE_ERROR || code == SQLITE_NOTADB || code == SQLITE_CORRUPT || code == SQLITE_READONLY;
}

void CheckSql(sqlite3* connection, int code) {
    if (code == SQLITE_OK || code == SQLITE_DONE) return;
    const std::string text = sqlite3_errmsg(connection);
    throw DbError(text, TellsOfDamage(connection, code));
}

// Takes the first statement off the text. Null when that was blank.
Prepared PrepareNext(sqlite3* connection, std::string_view& sql) {
    sqlite3_stmt* statement = nullptr;
    const char* rest = nullptr;
    CheckSql(connection, sqlite3_prepare_v2(connection, sql.data(), static_cast<int>(sql.size()), &statement, &rest));
    if (rest == sql.data()) throw DbError("the statement holds a zero byte");
    sql.remove_prefix(rest - sql.data());
    return {statement, &sqlite3_finalize};
}

int BindValue(sqlite3_stmt* statement, int index, const Value& value) {
    using enum engine::ValueKind;
    switch (value.Kind()) {
        case None: return sqlite3_bind_null(statement, index);
        case Bool: return sqlite3_bind_int(statement, index, value.As<bool>());
        case Int32: return sqlite3_bind_int(statement, index, value.As<int32_t>());
        case Int64: return sqlite3_bind_int64(statement, index, value.As<int64_t>());
        case Float: return sqlite3_bind_double(statement, index, value.As<float>());
        case Double: return sqlite3_bind_double(statement, index, value.As<double>());
        case Text: {
            const std::string& text = *value.If<std::string>();
            return sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
        }
        case Bytes: {
            const engine::Bytes& bytes = *value.If<engine::Bytes>();
            if (bytes.empty()) return sqlite3_bind_zeroblob(statement, index, 0);
            return sqlite3_bind_blob64(statement, index, bytes.data(), bytes.size(), SQLITE_STATIC);
        }
        default: throw DbError("a database can't hold a " + value.TypeName());
    }
}

void BindAll(sqlite3_stmt* statement, const DbParameters& parameters) {
    for (int index = 1; index <= sqlite3_bind_parameter_count(statement); ++index) {
        const char* known = sqlite3_bind_parameter_name(statement, index);
        const std::string name = known ? known : "?";
        const auto parameter = std::ranges::find(parameters, name, &DbParameters::value_type::first);
        if (parameter == parameters.end()) throw DbError("there is no value for " + name);
        CheckSql(sqlite3_db_handle(statement), BindValue(statement, index, parameter->second));
    }
}

Value CellOf(sqlite3_stmt* statement, int column) {
    const int type = sqlite3_column_type(statement, column);
    if (type == SQLITE_NULL) return {};
    if (type == SQLITE_INTEGER) return static_cast<int64_t>(sqlite3_column_int64(statement, column));
    if (type == SQLITE_FLOAT) return sqlite3_column_double(statement, column);

    const auto* first = static_cast<const std::byte*>(sqlite3_column_blob(statement, column));
    const ByteSpan bytes(first, sqlite3_column_bytes(statement, column));
    return type == SQLITE_TEXT ? Value(engine::AsText(bytes)) : Value(engine::ToBytes(bytes));
}

bool IsPlainWord(std::string_view name) {
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    const auto fits = [&](char c) {
        return isDigit(c) || c == '_' || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
    };
    return !name.empty() && !isDigit(name[0]) && std::ranges::all_of(name, fits);
}

// A plain name stays bare, since the file keeps the text of its schema.
std::string SqlName(std::string_view name) {
    if (IsPlainWord(name) && !sqlite3_keyword_check(name.data(), static_cast<int>(name.size())))
        return std::string(name);
    std::string quoted = "`";  // a name in double quotes that is no column would pass for a text
    for (const char c : name) quoted.append(c == '`' ? 2 : 1, c);
    return quoted + "`";
}

// The columns of a statement, each with a parameter for its value.
class BoundColumns {
public:
    BoundColumns(DbAccess::Names columns, DbAccess::Values values) : _columns(columns) {
        if (columns.size() != values.size()) throw DbError("columns.Length != values.Length");
        for (size_t i = 0; i < columns.size(); ++i) {
            parameters.emplace_back("@" + (IsPlainWord(columns[i]) ? columns[i] : std::to_string(i)), values[i]);
        }
    }

    // In the pattern, {0} is the column and {1} its parameter.
    std::string Join(fmt::format_string<std::string, const std::string&> pattern, std::string_view separator) const {
        std::string text;
        for (size_t i = 0; i < _columns.size(); ++i) {
            if (i > 0) text += separator;
            text += fmt::format(pattern, SqlName(_columns[i]), parameters[i].first);
        }
        return text;
    }

    std::string Into(std::string_view table) const {
        return fmt::format("INTO {}({}) VALUES ({})", SqlName(table), Join("{0}", ", "), Join("{1}", ", "));
    }

    DbParameters parameters;

private:
    DbAccess::Names _columns;
};

}  // namespace

DbTransaction::DbTransaction(DbAccess& database) : _database(&database) {
    database.ExecuteQuery("BEGIN IMMEDIATE");
}

DbTransaction::~DbTransaction() {
    Rollback();
}

void DbTransaction::Commit() {
    if (!_database) throw DbError("the transaction is over");
    _database->ExecuteQuery("COMMIT");
    _database = nullptr;
}

void DbTransaction::Rollback() {
    const Ref<DbAccess> database = std::exchange(_database, nullptr);
    if (database && database->IsOpen()) database->ExecuteNonQuery("ROLLBACK");
}

std::map<std::string, Ref<DbAccess>, std::less<>> DbAccess::_instances;

Ref<DbAccess> DbAccess::GetInstance(const std::string& path, std::string_view type) {
    const auto known = _instances.find(type);
    if (known != _instances.end() && known->second->IsOpen()) return known->second;

    Ref<DbAccess> database = Make(path);
    if (database->IsOpen()) _instances[std::string(type)] = database;
    Singletons::AtEnd([] { Clear(); });
    return database;
}

void DbAccess::Clear() {
    for (const auto& [type, database] : std::exchange(_instances, {})) database->CloseSqlConnection();
}

void DbAccess::Clear(std::string_view type) {
    if (const auto known = _instances.find(type); known != _instances.end()) known->second->CloseSqlConnection();
}

Ref<DbAccess> DbAccess::Make(const std::string& path) {
    Ref<DbAccess> database = MakeRef<DbAccess>();
    database->OpenDB(path);
    return database;
}

void DbAccess::OpenDB(const std::string& path) try {
    CloseSqlConnection();
    // SQLite may be built to read "file:" and ":memory:" as more than names; it never does behind a slash.
    const int code = sqlite3_open(std::filesystem::absolute(path).c_str(), &_connection);
    CheckSql(_connection, code);
    sqlite3_busy_timeout(_connection, busyMilliseconds);
} catch (const std::exception& failure) {
    CloseSqlConnection();
    engine::Log::Error(fmt::format("OpenDB::DbAccess Exception: {}", failure.what()));
}

void DbAccess::CloseSqlConnection() {
    sqlite3_close(std::exchange(_connection, nullptr));
}

Ref<DbReader> DbAccess::ExecuteQuery(std::string_view sql, const DbParameters& parameters) {
    if (!_connection) throw DbError("the database isn't open");
    Ref<DbReader> reader = MakeRef<DbReader>();
    while (!sql.empty()) {
        const Prepared statement = PrepareNext(_connection, sql);
        if (!statement) continue;
        BindAll(statement.get(), parameters);
        int code = SQLITE_OK;
        while ((code = sqlite3_step(statement.get())) == SQLITE_ROW) {
            std::vector<Value>& row = reader->_rows.emplace_back();
            for (int i = 0; i < sqlite3_column_count(statement.get()); ++i) row.push_back(CellOf(statement.get(), i));
        }
        CheckSql(_connection, code);
    }
    return reader;
}

Ref<DbReader> DbAccess::TryQuery(std::string_view sql, const DbParameters& parameters) try {
    return ExecuteQuery(sql, parameters);
} catch (const DbError& failure) {
    engine::Log::Error(fmt::format("DbAccess: {} in {}", failure.what(), sql));
    return nullptr;
}

int DbAccess::ExecuteNonQuery(std::string_view sql, const DbParameters& parameters) {
    return TryQuery(sql, parameters) ? 1 : 0;
}

Value DbAccess::ExecuteScalar(std::string_view sql, const DbParameters& parameters) {
    const Ref<DbReader> reader = TryQuery(sql, parameters);
    return reader && reader->Read() ? reader->GetValue(0) : Value();
}

bool DbAccess::ExecuteSqlTrans(Names statements, std::span<const DbParameters> parameters) try {
    if (statements.size() != parameters.size()) throw DbError("each statement needs its own parameters");
    DbTransaction transaction(*this);
    for (size_t i = 0; i < statements.size(); ++i) ExecuteQuery(statements[i], parameters[i]);
    transaction.Commit();
    return true;
} catch (const DbError& failure) {
    engine::Log::Error(fmt::format("DbAccess: {}; the transaction is rolled back", failure.what()));
    return false;
}

int DbAccess::CreateTable(std::string_view table, Names columns, Names types) {
    if (columns.size() != types.size()) throw DbError("columns.Length != colType.Length");
    std::vector<std::string> declarations;
    for (size_t i = 0; i < columns.size(); ++i) declarations.push_back(SqlName(columns[i]) + " " + types[i]);
    return ExecuteNonQuery(
        fmt::format("CREATE TABLE IF NOT EXISTS {} ({})", SqlName(table), fmt::join(declarations, ", ")));
}

DbStatement DbAccess::GetInsertSql(std::string_view table, Names columns, Values values) {
    const BoundColumns bound(columns, values);
    return {"INSERT " + bound.Into(table), bound.parameters};
}

int DbAccess::InsertIntoSpecific(std::string_view table, Names columns, Values values) {
    const DbStatement insert = GetInsertSql(table, columns, values);
    return ExecuteNonQuery(insert.sql, insert.parameters);
}

int DbAccess::ReplaceSpecific(std::string_view table, Names columns, Values values) {
    const BoundColumns bound(columns, values);
    return ExecuteNonQuery("REPLACE " + bound.Into(table), bound.parameters);
}

int DbAccess::UpdateIntoSpecific(std::string_view table, Names columns, Values values, std::string_view condition) {
    const BoundColumns bound(columns, values);
    const std::string sql = fmt::format("UPDATE {} SET {}{}{}", SqlName(table), bound.Join("{0}={1}", ", "),
                                        condition.empty() ? "" : " WHERE ", condition);
    return ExecuteNonQuery(sql, bound.parameters);
}

int DbAccess::DeleteIntoSpecific(std::string_view table, Names columns, Values values, std::string_view condition) {
    const BoundColumns bound(columns, values);
    const std::string matches = bound.Join("{0} = {1}", " and ");
    return ExecuteNonQuery(fmt::format("DELETE FROM {} WHERE {}{}", SqlName(table), matches, condition),
                           bound.parameters);
}

}  // namespace game
