#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// The one file that holds all that the server knows. Values reach SQL as bound parameters only; whatever fails throws,
// and Unavailable if it may succeed another time.
//     database.Run("UPDATE players SET name = ? WHERE player = ?", name, player);
//     for (const auto& [player, name] : database.Rows<int, std::string>("SELECT player, name FROM players")) ...
class Database {
public:
    static constexpr const char* InMemory = ":memory:";

    struct Unavailable : std::runtime_error {
        using runtime_error::runtime_error;
    };

    explicit Database(const std::string& file);  // made if it is missing, readable by its user only

    void Script(const std::string& statements);

    // Brings a file to its newest version. The first step makes the second version of the first one, and so on; a new
    // file needs none of them. Refuses a file that has seen more steps than these.
    void Upgrade(std::span<const char* const> steps);

    // How many rows it changed.
    int Run(std::string_view sql, const auto&... values) {
        Statement(*this, sql, values...).Step();
        return Changes();
    }
    // NULL reads as 0 or as the empty text.
    template <class... Columns>
    std::vector<std::tuple<Columns...>> Rows(std::string_view sql, const auto&... values) {
        std::vector<std::tuple<Columns...>> rows;
        for (Statement statement(*this, sql, values...); statement.Step();) {
            int column = 0;
            rows.push_back({statement.Column<Columns>(column++)...});
        }
        return rows;
    }
    template <class... Columns>
    std::optional<std::tuple<Columns...>> Row(std::string_view sql, const auto&... values) {
        auto rows = Rows<Columns...>(sql, values...);
        if (rows.empty()) return {};
        return std::move(rows.front());
    }
    template <class Column>
    std::optional<Column> Value(std::string_view sql, const auto&... values) {
        auto row = Row<Column>(sql, values...);
        if (!row) return {};
        return std::get<0>(std::move(*row));
    }

    bool Any(std::string_view sql, const auto&... values) { return Statement(*this, sql, values...).Step(); }

    // All of the work is kept, or, if it throws or the program dies, none of it.
    void Transaction(const std::invocable auto& work) {
        Script("BEGIN IMMEDIATE");
        try {
            work();
            Script("COMMIT");
        } catch (...) {
            RollBack();
            throw;
        }
    }

    // SQLite keeps the room that its log has taken, also for work that has failed, while others may need it.
    void EmptyLog();

private:
    int Open();  // an SQLite code

    struct Close {
        void operator()(sqlite3* closed) const;
        void operator()(sqlite3_stmt* closed) const;
    };

    class Statement {
    public:
        Statement(Database& database, std::string_view sql, const auto&... values) : Statement(database, sql) {
            (Bind(values), ...);
        }
        Statement(Database& database, std::string_view sql);
        bool Step();  // true: there is a row

        template <class T>
        T Column(int column) const {
            static_assert(!std::floating_point<T>, "no table holds fractions");
            if constexpr (std::same_as<T, std::string>)
                return Text(column);
            else
                return T(Integer(column));
        }

    private:
        template <class T>
        void Bind(const T& value) {
            static_assert(!std::floating_point<T>, "no table holds fractions");
            if constexpr (std::convertible_to<T, std::string_view>)
                BindText(value);
            else
                BindInteger(std::int64_t(value));
        }
        void BindText(std::string_view value);
        void BindInteger(std::int64_t value);
        std::string Text(int column) const;
        std::int64_t Integer(int column) const;

        Database& database;
        std::unique_ptr<sqlite3_stmt, Close> statement;
        int bound = 0;
    };

    void Check(int code) const;
    int Changes() const;
    void RollBack();

    std::string path;
    std::unique_ptr<sqlite3, Close> connection;
};

}  // namespace server
