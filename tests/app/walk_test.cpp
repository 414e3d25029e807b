#include "app/account/backup.h"
#include "app/pass_visit.h"
#include "app/pupil.h"
#include "cpu/ai_player.h"
#include "data/number_text.h"
#include "engine/log_watch.h"
#include "support/led_server.h"
#include "ui/buttons.h"
#include "ui/modal.h"

namespace app {
namespace {

// One player's way through the whole game, by touches alone, with the server in a process of its own.
class Walk : public testing::Test {
protected:
    void FirstStart(const TestFolder& folder, bool portrait) {
        game.reset();
        game.emplace(folder, Launch{.portrait = portrait, .newcomer = true, .prepare = [this](engine::Stage& stage) {
                                        server.Connect(stage);
                                    }});
        game->current.computer = cpu::MakeAIPlayer;
        Need(!game->Id().empty(), "an account");
        secrets.push_back(game->Id());
    }

    void Lesson() {
        Tap({"ルールを学ぶ"});
        Need(Pupil(*game).GoTo(), "the lesson's end");
        Tap({"終了する"});
    }

    void Wizard() { Tap({"次へ", "１回押す", "次へ", "横画面", "次へ", "tables/2", "次へ", "はじめる"}); }

    // Only a won hand comes to the replay channel.
    void LocalMatch() {
        for (int matches = 0; !Called(api::TVPicup::InsertPaifu); matches++) {
            Need(matches < 10, "a won hand");
            Tap({"play"});
            PlayUntil("toTitle");
            Tap({"toTitle"});
            BackAtTitle();
        }
    }

    void StatisticsAndDiary() {
        Tap({"records", "通常対局", "グラフ", "閉じる"});
        const auto matches = game->store.history.GetAllData();
        int points = 0;
        for (const data::RecordGrapthData& match : matches) points += match.point;
        Read(std::to_string(points / std::ssize(matches)).c_str());  // the average
        Tap({"back", "diary", "ALL"});
        Read("通常対局に参加しました");
        Tap({"back"});
    }

    void Replay(const char* tab) {
        Tap({"replays", tab, "tvRow", "再生する"});
        PlayUntil("pointChange");
        Tap({"戻る"});
        Read("視聴済み");
        Tap({"back"});
    }

    void Help() {
        Tap({"help", "麻雀の遊び方", "nextPage", "役一覧", "槍槓"});
        Read("他家が加槓");
        Tap({"close"});
    }

    void OnlineMatch() {
        Tap({"online"});
        Write("name", "すずめ");
        Tap({"決定", "icon3", "受け取る"});
        Reach("play0");
        Tap({"play0"});
        Read("対戦相手が揃いました");
        PlayUntil("onlineResult");
        Reach("onlineHome");
        Tap({"onlineHome"});
        Reach("play0");
        const wire::OnlineJsonData& season = game->stage.Shared<online::Session>().OnlineJsonData->TofuData;
        EXPECT_EQ(season.kyoku, 1);
        Read(std::to_string(season.rate).c_str());
    }

    // The first match has brought the first level.
    void PassReward() {
        const int before = Coins();
        Tap({"pass", RewardAt(*game, 1, 1).c_str()});
        Read("×100");
        Reach("play0");
        EXPECT_EQ(Coins(), before + 100);
    }

    void Purchase() {
        const int before = Coins();
        Tap({"shop", "iconShop"});
        ReadWallet(before);
        Tap({"icon8", "購入", "さっそく使う"});
        ReadWallet(before - 600);
        Tap({"closeShop"});
        EXPECT_EQ(game->store.saveData.UserIcon(), 8);
    }

    void Ranking(const char* button) {
        Need(game->finger.Touch(game->stage.Scene().Find(button)), button);  // the first one: of the east round
        Tap({"平均順位", "すべて", "rank1"});                                // lists also those who have lost points
        Need(game->Shows("profile"), "the own profile");
        Tap({"close", "back"});
        Leave();
    }

    void TournamentGame() {
        Tap({"tournament"});
        Reach("tofuPlay");
        Tap({"tofuPlay"});
        PlayUntil("statistics");
        Tap({"月例会へ戻る"});
        Reach("tofuPlay");
    }

    void Transfer() {
        std::vector<std::string> code;
        {
            const auto copying = game->stage.toClipboard.Subscribe([&](const auto& text) { code.push_back(text); });
            Tap({"settings", "account", "引き継ぎコードを発行"});
            for (ui::SignButton* button : game->stage.Scene().All<ui::SignButton>())
                if (button->name == "copy") game->finger.Touch(button);
        }
        secrets.push_back(code.at(1));
        const net::Form saved = BackupSet(game->store);
        const std::size_t matches = game->store.history.GetAllData().size();

        FirstStart(second, true);
        Tap({"スキップ"});
        Wizard();
        Tap({"settings", "account", "引き継ぎコードを入力"});
        Write("ID", code[0]);
        Write("パスワード", code[1]);
        Tap({"引き継ぐ"});
        Read("成功しました");
        BackAtTitle();
        const net::Form restored = BackupSet(game->store);
        for (std::size_t i = 0; i < saved.size(); i++)
            if (saved[i].name != "senseki_10") EXPECT_EQ(restored[i].value, saved[i].value) << saved[i].name;
        EXPECT_EQ(game->store.history.GetAllData().size(), matches) << "they come back ordered by their kind";
    }

    void FindPossessions(int coins) {
        EXPECT_EQ(game->store.saveData.UserIcon(), 8);
        Tap({"online"});
        Reach("play0");
        EXPECT_EQ(PassOf(*game).StateOf(PassOf(*game).RewardsOf(1).at(1)), economy::RewardState::Acquired);
        Leave();
        Tap({"shop", "iconShop", "icon3", "icon8"});  // what is owned is worn at a touch
        EXPECT_EQ(game->store.saveData.UserIcon(), 8);
        ReadWallet(coins);
    }

    int Coins() { return game->Coins(); }
    void ReadWallet(int coins) {
        const auto shown = game->stage.Scene().Need("shopWindow").Need("balance").All<engine::Text>();
        EXPECT_EQ(shown.back()->text, data::Grouped(coins));
    }
    void Tap(std::initializer_list<const char*> words) {
        for (const char* word : words) {
            game->Await([this] { return !game->stage.Shared<engine::SceneChange>().IsRunning(); });
            game->Tap(word);
        }
    }
    void Write(const char* field, const std::string& text) {
        Tap({field});
        game->stage.Press({engine::Key::SelectAll});
        game->stage.Text(text);
    }
    void Read(const char* words) {
        Need(game->Await([&] { return game->Says(words); }), words);
    }
    // Closes whatever opens by itself, until that button has been free for a while.
    void Reach(const char* button) {
        for (int tries = 0, free = 0; free < 10; tries++) {
            Need(tries < 200, button);
            free = sight::FindReachable(game->stage, button) ? free + 1 : 0;
            if (free == 0 && !game->finger.Press("閉じる")) game->finger.Press("close");
            game->Run(0.3);
        }
    }
    void Leave() {
        Reach("back");
        Tap({"back"});
        BackAtTitle();
    }
    void BackAtTitle() {
        Need(game->AwaitTitle(), "the title");
        Reach("records");
    }
    // In the longest frames that a window takes.
    void PlayUntil(const char* shown) {
        for (int frame = 0; !game->Shows(shown); frame++) {
            Need(frame < 36'000, shown);
            game->finger.Act();
            game->stage.Step(0.1);
        }
    }
    bool Called(auto call) const { return server.paths.contains(std::string(call.path)); }
    static void Need(bool reached, const std::string& what) {
        if (!reached) throw std::runtime_error("The walk does not get to " + what);
    }

    void SetUp() override { engine::SetLogLevel(engine::Level::Debug); }
    void TearDown() override {
        engine::SetLogLevel(engine::Level::Info);
        if (!HasFailure() || !game) return;
        std::string seen;
        for (const engine::Text* text : game->stage.Scene().All<engine::Text>())
            if (text->IsActive()) seen += text->text + "|";
        for (const engine::Button* button : game->stage.Scene().All<engine::Button>())
            if (button->IsActive()) seen += "[" + button->name + "]";
        ADD_FAILURE() << "The screen shows: " << seen;
    }

    std::string log;
    engine::LogWatch listening{[this](engine::Level, std::string_view line) { log.append(line) += '\n'; }};
    std::vector<std::string> secrets;
    LedServer server;
    TestFolder first, second;
    std::optional<Program> game;
};

TEST_F(Walk, FromTheFirstStartToASecondDevice) {
    FirstStart(first, false);
    Lesson();
    Wizard();
    LocalMatch();
    StatisticsAndDiary();
    Replay("役");
    Help();
    OnlineMatch();
    PassReward();
    Ranking("ranking");
    Replay("オンライン");
    TournamentGame();
    Ranking("tofuRanking");
    Purchase();
    const int coins = Coins();
    Transfer();
    FindPossessions(coins);
    game.reset();

    EXPECT_EQ(server.process->End(), 0);
    EXPECT_EQ(server.hosts, (std::set<std::string>{"127.0.0.1", "localhost"}));
    const std::string serverLog = server.process->Log();
    EXPECT_EQ(serverLog.find("error"), serverLog.npos) << serverLog;
    for (const std::string& secret : secrets) EXPECT_EQ((log + serverLog).find(secret), log.npos) << log << serverLog;
}

}  // namespace
}  // namespace app
