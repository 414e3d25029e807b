#include <gtest/gtest.h>

#include <optional>

#include "table/view/hand_row.h"
#include "table/view/written_win.h"

namespace table {
namespace {

constexpr int Underway = 12;  // frames, from the decision to touch a tile until the finger is there
constexpr int Settled = 36;   // after a change; a tap that lands then is not lost

// The user has drawn, or called with the first two tiles, and a tap lands so many frames later.
class LateTap {
public:
    LateTap(bool portrait, bool oneTap, bool calls, int landsAfter) {
        shown.stage.SetWindowSize(portrait ? 450 : 800, portrait ? 800 : 450);
        shown.win.table.store.saveData.singleTapDahai = oneTap;
        shown.win.table.match.currentPlayer = &user;
        See(60);
        user.Tsumo(*shown.win.shown.Take("5s")[0]);
        if (calls) {
            rules::HaiData* called = std::exchange(user.tsumo, nullptr);
            user.furo.push_back(rules::Kotsu::Make(user.teHai[0], user.teHai[1], called, true));
            user.furo[0].hai[2]->isNaki = true;
            user.teHai.erase(user.teHai.begin(), user.teHai.begin() + 2);
            shown.table.MeldLaid(user, user.furo[0]);
        } else {
            shown.table.TileDrawn(user);
        }
        See(landsAfter);
        aims = seen[seen.size() - 1 - Underway];
    }
    // Whether it discards the tile that it was sent out for; nothing if it discards none.
    std::optional<bool> Hits(std::size_t aim) {
        for (int tap = 0; tap < 2 && !user.DecisionHai(); tap++) {
            shown.stage.Click(aims[aim].second);
            shown.stage.Step();
        }
        if (!user.DecisionHai()) return {};
        return user.DecisionHai() == aims[aim].first;
    }
    std::size_t Aims() const { return aims.size(); }

private:
    using Picture = std::vector<std::pair<const rules::HaiData*, engine::Point>>;
    void See(int frames) {
        for (; frames > 0; frames--) {
            shown.stage.Step();
            Picture& now = seen.emplace_back();
            for (const HandTile* tile : shown.stage.Scene().All<HandTile>())
                if (tile->IsActive() && tile->alpha == 1) now.emplace_back(&tile->hai, tile->CanvasCentre());
        }
    }

    ShownWin shown{"11m234567p345s77z ron=7z"};
    Player& user = *shown.table.Controls().User();
    std::vector<Picture> seen;
    Picture aims;
};

TEST(LateTap, DiscardsTheTileThatItWasSentOutForOrNone) {
    for (const bool portrait : {true, false})
        for (const bool oneTap : {true, false})
            for (const bool calls : {true, false})
                for (int after = 0; after <= Settled; after += 4)
                    for (std::size_t aim = 0, all = 1; aim < all; aim += 4) {
                        LateTap tap(portrait, oneTap, calls, after);
                        all = tap.Aims();
                        EXPECT_TRUE(tap.Hits(aim).value_or(after < Settled))
                            << (portrait ? "upright, " : "wide, ") << (oneTap ? "one tap, " : "two taps, ")
                            << (calls ? "call, " : "draw, ") << after << " frames later, tile " << aim;
                    }
}

// Others play, and a finger rests on the hand. It is lifted before anybody can have seen the new tile.
TEST(LateTap, ThatBeganBeforeTheDrawOnlySelects) {
    for (const int taps : {1, 2}) {
        ShownWin shown("11m234567p345s77z ron=7z");
        Player& user = *shown.table.Controls().User();
        shown.win.table.store.saveData.singleTapDahai = taps == 1;
        shown.win.table.match.currentPlayer = &user;
        shown.Wait(1);
        const HandTile& tile = *shown.table.UserHand().Tiles()[4];
        const engine::Point at = tile.CanvasCentre();
        shown.stage.PointerDown(at);
        shown.stage.Step();
        user.Tsumo(*shown.win.shown.Take("5s")[0]);
        shown.table.TileDrawn(user);
        shown.stage.Step();
        shown.stage.PointerUp(at);
        for (int tap = 0; tap < taps; tap++) {
            shown.stage.Step();
            EXPECT_EQ(user.DecisionHai(), nullptr) << tap << " of " << taps;
            EXPECT_TRUE(tile.raised);
            shown.stage.Click(at);
        }
        EXPECT_EQ(user.DecisionHai(), &tile.hai);
    }
}

// Whoever hurries a word goes on tapping for a moment after it has gone.
TEST(LateTap, ThatHurriesAWinDoesNotAnswerWhetherTheMatchEnds) {
    for (const bool portrait : {true, false})
        for (const char* button : {"続ける", "対局を終える"})
            for (const double pause : {0.2, 0.3, 0.4, 0.5, 0.6}) {
                ShownWin shown("234567m345p3488s tsumo=5s");
                shown.stage.SetWindowSize(portrait ? 450 : 800, portrait ? 800 : 450);
                Player& user = *shown.table.Controls().User();
                std::optional<bool> ends;
                const auto ask = [&] { user.JudgeAgariDome(0, [&](bool stop) { ends = stop; }); };
                ask();
                shown.Wait(2);
                const engine::Point at = shown.stage.Scene().Need(button).CanvasCentre();
                shown.stage.Click(at);
                EXPECT_TRUE(ends.has_value()) << "whoever has read it can answer";

                shown.Wait(1);
                ends.reset();
                shown.table.ShowWord("tsumo", user, nullptr, ask);
                for (int tap = 0; tap < 8; tap++) {
                    shown.Wait(pause);
                    shown.stage.Click(at);
                }
                EXPECT_FALSE(ends.has_value()) << button << ", a tap each " << pause << " s";
            }
}

}  // namespace
}  // namespace table
