#include <fmt/format.h>

#include "server/accounts.h"
#include "server/feature.h"
#include "server/secrets.h"
#include "wire/account.h"
#include "wire/digest.h"

// A player's progress lives on the device. The server keeps a copy, and hands it to another device for a code.
namespace server {
namespace {

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS backups(
        player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE,
        senseki TEXT, getsureikai_senseki TEXT, senseki_10 TEXT, settei TEXT, icon_record TEXT,
        daily_challenge TEXT, weekly_challenge TEXT);
    CREATE TABLE IF NOT EXISTS diaries(player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE, diary TEXT);
    CREATE TABLE IF NOT EXISTS waiting_restores(player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE);
    CREATE TABLE IF NOT EXISTS transfer_codes(
        player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE,
        name TEXT NOT NULL UNIQUE, password_digest TEXT NOT NULL, expires INTEGER NOT NULL))";

constexpr std::chrono::seconds CodeHolds = std::chrono::days(7);
constexpr std::string_view Unmistakable = "23456789abcdefghjkmnpqrstuvwxyz";  // codes are copied by hand

enum TransferError { None, InvalidCode, Expired, NoData, SamePlayer, BeingDeleted = 6 };

bool RestoreWaits(Call& call) {
    return call.database.Any("SELECT 1 FROM waiting_restores WHERE player = ?", call.player);
}

// An upload would overwrite what has not been fetched yet.
void RefuseWhileRestoreWaits(Call& call) {
    if (RestoreWaits(call)) throw Refusal("restore");
}

wire::MessagePackObjectBase SetUserSave(Call& call) {
    RefuseWhileRestoreWaits(call);
    const auto text = [&call](const char* name) { return call.form.Text(name, Form::Long); };
    call.database.Run("REPLACE INTO backups VALUES(?, ?, ?, ?, ?, ?, ?, ?)", call.player, text("senseki"),
                      text("getsureikai_senseki"), text("senseki_10"), text("settei"), text("icon_record"),
                      text("daily_challenge"), text("weekly_challenge"));
    return {};
}

wire::MessagePackObjectBase SaveDiaryData(Call& call) {
    RefuseWhileRestoreWaits(call);
    call.database.Run("REPLACE INTO diaries VALUES(?, ?)", call.player, call.form.Text("data", Form::Long));
    return {};
}

wire::SaveJson GetUserSave(Call& call) {
    using Text = std::string;
    wire::SaveJson reply;
    if (const auto row = call.database.Row<Text, Text, Text, Text, Text, Text, Text, Text>(
            "SELECT senseki, getsureikai_senseki, senseki_10, settei, icon_record, daily_challenge, name, "
            "weekly_challenge FROM backups JOIN players USING(player) WHERE player = ?",
            call.player))
        reply.dto = std::apply([](const auto&... texts) { return wire::TblUserSaveDtoSmall{texts...}; }, *row);
    reply.diarySaveData =
        call.database.Value<Text>("SELECT diary FROM diaries WHERE player = ?", call.player).value_or("");
    return reply;
}

wire::RestoreJson GetUserRestore(Call& call) {
    wire::RestoreJson reply;
    reply.restore = RestoreWaits(call);
    return reply;
}

wire::MessagePackObjectBase SetRestoreZero(Call& call) {
    call.database.Run("DELETE FROM waiting_restores WHERE player = ?", call.player);
    return {};
}

// A new code takes the place of the player's last one.
wire::DeviceChangeJson CreateChangeCode(Call& call) {
    const std::string name = MakeSecret("0123456789", 10), password = MakeSecret(Unmistakable, 10);
    call.database.Run("DELETE FROM transfer_codes WHERE player = ?", call.player);
    call.database.Run("INSERT INTO transfer_codes VALUES(?, ?, ?, ?)", call.player, name, wire::Digest(password),
                      call.Seconds() + CodeHolds.count());
    wire::DeviceChangeJson reply;
    reply.name = name;
    reply.password = password;
    reply.expirationDatetime = data::ToText(data::ToDateTime(call.now + CodeHolds));
    return reply;
}

// The names of tables come from the features, never from a request.
void CopyRows(Database& database, const char* table, int from, int to) {
    database.Run(fmt::format("CREATE TEMP TABLE copied AS SELECT * FROM {} WHERE player = ?", table), from);
    database.Run("UPDATE copied SET player = ?", to);
    database.Run(fmt::format("DELETE FROM {} WHERE player = ?", table), to);
    database.Script(fmt::format("INSERT INTO {} SELECT * FROM copied; DROP TABLE copied", table));
}

TransferError Transfer(Call& call) {
    Database& database = call.database;
    const auto code = database.Row<int, std::int64_t>(
        "SELECT player, expires FROM transfer_codes WHERE name = ? AND password_digest = ?", call.form.Text("name"),
        wire::Digest(call.form.Text("password")));
    if (!code) return InvalidCode;
    const auto [from, expires] = *code;
    if (call.Seconds() > expires) return Expired;
    if (from == call.player) return SamePlayer;
    for (const int player : {from, call.player})
        if (StatusOf(database, player) != AccountStatus::Normal) return BeingDeleted;
    if (!database.Any("SELECT 1 FROM backups WHERE player = ?", from)) return NoData;

    for (const Feature& feature : Features()) {
        for (const char* table : feature.transferred) CopyRows(database, table, from, call.player);
        for (const char* table : feature.moved) {
            CopyRows(database, table, from, call.player);
            database.Run(fmt::format("DELETE FROM {} WHERE player = ?", table), from);
        }
    }
    database.Run(
        "UPDATE players SET (name, registered) = (SELECT name, registered FROM players WHERE player = ?) "
        "WHERE player = ?",
        from, call.player);
    database.Run("REPLACE INTO waiting_restores VALUES(?)", call.player);
    database.Run("DELETE FROM transfer_codes WHERE player = ?", from);
    return None;
}

wire::DeviceChangeJson ExecuteDeviceChange(Call& call) {
    wire::DeviceChangeJson reply;
    reply.errorCode = Transfer(call);
    if (reply.errorCode != None) return reply;
    const wire::SaveJson saved = GetUserSave(call);
    reply.dto = saved.dto;
    reply.diarySaveData = saved.diarySaveData;
    return reply;
}

}  // namespace

Feature Backups() {
    return {
        .tables = Tables,
        .transferred = {"backups", "diaries"},
        .functions = {{api::Save::SetUserSave, SetUserSave},
                      {api::Save::GetUserSave, GetUserSave},
                      {api::Diary::SaveDiaryData, SaveDiaryData},
                      {api::Device::GetUserRestore, GetUserRestore},
                      {api::Device::SetRestoreZero, SetRestoreZero},
                      {api::Device::CreateChangeCode, CreateChangeCode},
                      {api::Device::ExecuteDeviceChange, ExecuteDeviceChange}},
    };
}

}  // namespace server
