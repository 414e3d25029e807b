#include "server/database.h"

#include <sqlite3.h>
#include <sys/stat.h>

#include <algorithm>

#include "engine/files.h"

namespace server {

void Database::Close::operator()(sqlite3* closed) const { sqlite3_close(closed); }
void Database::Close::operator()(sqlite3_stmt* closed) const { sqlite3_finalize(closed); }

Database::Database(const std::string& file) : path(file) {
    int code = Open();
    if (code != SQLITE_OK) code = Open();  // a disk that fails for a moment can make a sound file look damaged
    if (code != SQLITE_CORRUPT && code != SQLITE_NOTADB) {
        Check(code);
        return;
    }
    connection.reset();
    if (!engine::IsReadable(path) || !engine::IsReadable(path + "-wal"))
        throw Unavailable(path + ": the disk can't read it.");
    // It is left as it is: its owner may have a copy, or know how to save what it holds.
    throw std::runtime_error(path + " is damaged. It holds all accounts and coins. Move it away to begin with a new " +
                             "one.");
}

int Database::Open() {
    sqlite3* opened = nullptr;
    const int code = sqlite3_open(path.c_str(), &opened);
    connection.reset(opened);
    if (code != SQLITE_OK) return code;
    // Still empty if it is new. The files that SQLite puts beside it get the same rights.
    if (path != InMemory) chmod(path.c_str(), 0600);
    sqlite3_busy_timeout(opened, 2000);  // a command may be at work beside the running server
    constexpr const char* SetUp =
        "PRAGMA journal_mode=WAL; PRAGMA synchronous=FULL; PRAGMA foreign_keys=ON; PRAGMA secure_delete=ON";
    if (const int failed = sqlite3_exec(opened, SetUp, nullptr, nullptr, nullptr)) return failed;
    bool sound = false;
    const auto read = [](void* isSound, int, char** row, char**) {
        *static_cast<bool*>(isSound) = std::string_view(row[0]) == "ok";
        return 0;
    };
    const int checked = sqlite3_exec(opened, "PRAGMA quick_check(1)", read, &sound, nullptr);
    return checked == SQLITE_OK && !sound ? SQLITE_CORRUPT : checked;
}

void Database::Script(const std::string& statements) {
    Check(sqlite3_exec(connection.get(), statements.c_str(), nullptr, nullptr, nullptr));
}

void Database::Check(int code) const {
    if (code == SQLITE_OK) return;
    const std::string problem = path + ": " + sqlite3_errmsg(connection.get());
    // A statement that is wrong stays so. Anything else is up to the disk, or to another program.
    if (code == SQLITE_ERROR || code == SQLITE_CONSTRAINT) throw std::runtime_error(problem);
    throw Unavailable(problem);
}

void Database::Upgrade(std::span<const char* const> steps) {
    const int newest = int(steps.size()) + 1, stored = Value<int>("PRAGMA user_version").value();
    if (stored > newest)
        throw std::runtime_error(path + " was last used by a newer version of the game. Update this one, or move the " +
                                 "file away to begin with a new one.");
    // Those written before there were versions say 0.
    if (Any("SELECT * FROM sqlite_schema"))
        for (const char* step : steps.subspan(std::size_t(std::max(stored, 1) - 1))) Script(step);
    if (stored < newest) Script("PRAGMA user_version = " + std::to_string(newest));
}

void Database::EmptyLog() {
    sqlite3_exec(connection.get(), "PRAGMA wal_checkpoint(TRUNCATE)", nullptr, nullptr, nullptr);
}

int Database::Changes() const { return sqlite3_changes(connection.get()); }

// After some errors SQLite has rolled back by itself, and this one fails without harm.
void Database::RollBack() { sqlite3_exec(connection.get(), "ROLLBACK", nullptr, nullptr, nullptr); }

Database::Statement::Statement(Database& of, std::string_view sql) : database(of) {
    sqlite3_stmt* prepared = nullptr;
    database.Check(sqlite3_prepare_v2(database.connection.get(), sql.data(), int(sql.size()), &prepared, nullptr));
    statement.reset(prepared);
}

bool Database::Statement::Step() {
    if (bound != sqlite3_bind_parameter_count(statement.get()))
        throw std::logic_error(std::string("database: values are missing for ") + sqlite3_sql(statement.get()));
    const int code = sqlite3_step(statement.get());
    if (code != SQLITE_ROW && code != SQLITE_DONE) database.Check(code);
    return code == SQLITE_ROW;
}

void Database::Statement::BindText(std::string_view value) {
    const char* text = value.empty() ? "" : value.data();  // a null pointer would bind NULL
    database.Check(sqlite3_bind_text(statement.get(), ++bound, text, int(value.size()), SQLITE_TRANSIENT));
}

void Database::Statement::BindInteger(std::int64_t value) {
    database.Check(sqlite3_bind_int64(statement.get(), ++bound, value));
}

std::string Database::Statement::Text(int column) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement.get(), column));
    return {text ? text : "", std::size_t(sqlite3_column_bytes(statement.get(), column))};
}

std::int64_t Database::Statement::Integer(int column) const { return sqlite3_column_int64(statement.get(), column); }

}  // namespace server
