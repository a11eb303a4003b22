#pragma once

#include "foundation/Engine.h"

#include <map>

struct sqlite3;

namespace game {

class DbAccess;

class DbError : public std::runtime_error {
public:
    explicit DbError(const std::string& text, bool fileIsDamaged = false)
        : runtime_error(text), fileIsDamaged(fileIsDamaged) {}

    const bool fileIsDamaged;
};

// The keys of DbAccess's connections.
struct DBType {
    static constexpr std::string_view CHAT = "chat";
    static constexpr std::string_view MESSAGE = "message";
};
BOOST_DESCRIBE_STRUCT(DBType, (), (CHAT, MESSAGE))

// Values by the names that a statement has for them, such as "@id": none, bool, numbers, text or bytes.
using DbParameters = std::vector<std::pair<std::string, Value>>;

struct DbStatement {
    std::string sql;
    DbParameters parameters;
};
BOOST_DESCRIBE_STRUCT(DbStatement, (), (sql, parameters))

// The rows that a query has found. They are read whole, so it holds no lock and may outlive its connection.
class DbReader : public Object {
public:
    // Goes to the next row, at first to the first. False behind the last.
    bool Read() { return ++_row <= _rows.size(); }

    // None, int64, double, text or bytes. Throws std::out_of_range without such a row or column.
    Value GetValue(int column) const { return _rows.at(_row - 1).at(column); }

private:
    friend DbAccess;

    std::vector<std::vector<Value>> _rows;
    size_t _row = 0;  // from 1

    BOOST_DESCRIBE_CLASS(DbReader, (), (Read, GetValue), (), ())
};

// Rolled back when it goes without a Commit.
class DbTransaction : public Object {
public:
    explicit DbTransaction(DbAccess& database);  // throws DbError, as Commit does
    ~DbTransaction() override;

    void Commit();
    void Rollback();

private:
    Ref<DbAccess> _database;  // null once it is over

    BOOST_DESCRIBE_CLASS(DbTransaction, (), (Commit, Rollback), (), ())
};

// A connection to an SQLite file. Values are always bound and names quoted where they need it; statements, conditions
// and column types are SQL, and must come from code. Main thread only.
class DbAccess : public Object {
public:
    using Names = std::span<const std::string>;
    using Values = std::span<const Value>;

    // The open connection of that key, or else a new one to the path; one that failed to open is not kept.
    static Ref<DbAccess> GetInstance(const std::string& path, std::string_view type);
    static void Clear();
    static void Clear(std::string_view type);

    static Ref<DbAccess> Make(const std::string& path);
    ~DbAccess() override { CloseSqlConnection(); }

    // The path is never read as a URI. A failure is logged, and leaves it closed.
    void OpenDB(const std::string& path);
    void CloseSqlConnection();
    bool IsOpen() const { return _connection; }

    Ref<DbReader> ExecuteQuery(std::string_view sql, const DbParameters& parameters = {});  // throws DbError
    Ref<DbTransaction> BeginTransaction() { return MakeRef<DbTransaction>(*this); }

    // These log a failure and give 0, none or false. The int of a success is 1.
    int ExecuteNonQuery(std::string_view sql, const DbParameters& parameters = {});
    Value ExecuteScalar(std::string_view sql, const DbParameters& parameters = {});
    bool ExecuteSqlTrans(Names statements, std::span<const DbParameters> parameters);  // all or none

    // As ExecuteNonQuery, but lists of unequal length throw DbError. A table that is there is a success.
    int CreateTable(std::string_view table, Names columns, Names types);
    int InsertIntoSpecific(std::string_view table, Names columns, Values values);
    int ReplaceSpecific(std::string_view table, Names columns, Values values);
    int UpdateIntoSpecific(std::string_view table, Names columns, Values values, std::string_view condition);
    int DeleteIntoSpecific(std::string_view table, Names columns, Values values, std::string_view condition);
    static DbStatement GetInsertSql(std::string_view table, Names columns, Values values);

private:
    static std::map<std::string, Ref<DbAccess>, std::less<>> _instances;

    Ref<DbReader> TryQuery(std::string_view sql, const DbParameters& parameters);

    sqlite3* _connection = nullptr;

    BOOST_DESCRIBE_CLASS(DbAccess, (),
                         (GetInstance, (void())Clear, (void(std::string_view))Clear, Make, OpenDB, CloseSqlConnection,
                          IsOpen, ExecuteQuery, BeginTransaction, ExecuteNonQuery, ExecuteScalar, ExecuteSqlTrans,
                          CreateTable, InsertIntoSpecific, ReplaceSpecific, UpdateIntoSpecific, DeleteIntoSpecific,
                          GetInsertSql),
                         (), ())
};

}  // namespace game
