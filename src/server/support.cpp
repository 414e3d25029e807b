#include <fmt/format.h>

#include "server/feature.h"
#include "wire/notices.h"

// News for the players, and their defect reports.
namespace server {
namespace {

constexpr const char* tables = R"(
    CREATE TABLE IF NOT EXISTS news (
        id INTEGER PRIMARY KEY AUTOINCREMENT,  -- players remember what they have seen by it, so it is never reused
        active INTEGER DEFAULT 1, sort INTEGER, type INTEGER, title TEXT, text TEXT, image INTEGER, jump INTEGER,
        min_ver TEXT, max_ver TEXT);
    CREATE TABLE IF NOT EXISTS defect_reports (
        player INTEGER REFERENCES players ON DELETE CASCADE, date TEXT, ver TEXT, description TEXT, data TEXT);
)";

wire::NewsJson GetNews(Call& call) {
    using std::string;
    wire::NewsJson reply;
    for (const auto& [id, active, sort, type, title, text, image, jump, minVer, maxVer] :
         call.database.Rows<int, int, int, int, string, string, int, int, string, string>(
             "SELECT id, active, sort, type, title, text, image, jump, min_ver, max_ver FROM news WHERE active > 0"))
        reply.news.push_back({id, active, sort, type, title, text, image, jump, minVer, maxVer});
    return reply;
}

std::string AddNews(Call& call) {
    call.database.Run("INSERT INTO news (type, title, text, image) VALUES (0, ?, ?, 1)", call.form.Text("title"),
                      call.form.Text("text", Form::Long));
    return "";
}

wire::MessagePackObjectBase InsertDefectReport(Call& call) {
    call.database.Run("INSERT INTO defect_reports VALUES (?, ?, ?, ?, ?)", call.player, data::ToText(call.LocalNow()),
                      call.form.Text("ver"), call.form.Text("description", Form::Long),
                      call.form.Text("data", Form::Long));
    return {};
}

std::string ListReports(Call& call) {
    using std::string;
    string list;
    for (const auto& [player, date, ver, description, data] : call.database.Rows<int, string, string, string, string>(
             "SELECT player, date, ver, description, data FROM defect_reports ORDER BY rowid"))
        list += fmt::format("=== {}, player {}, version {}\n{}\n---\n{}\n", date, player, ver, description, data);

    return list;
}

}  // namespace

Feature Support() {
    return {
        .tables = tables,
        .functions = {{api::News::GetNews, GetNews},
                      {api::History::InsertDefectReport, InsertDefectReport},
                      {api::History::InsertFrontErrorHistory},
                      {api::FeedBack::Send}},
        .commands = {{"news", {"title", "text"}, "tells every player once, on the title", AddNews},
                     {"reports", {}, "prints the defect reports", ListReports}},
    };
}

}  // namespace server
