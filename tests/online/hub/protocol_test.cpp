#include <fstream>

#include "engine/files.h"
#include "online/guest.h"
#include "support/expected_error.h"
#include "support/loopback_hub.h"
#include "wire/hex.h"

namespace online {
namespace {

namespace hub = wire::IRoomHub;

std::string Hex(std::string_view spaced) { return ToHex(FromHex(spaced)); }

// A client whose hub is the test.
struct Bytes : testing::Test, Channel, wire::IRoomHubReceiver {
    struct Sink : Stream {
        explicit Sink(std::vector<std::string>& to) : sent(to) {}
        void Send(const std::string& message) override { sent.push_back(ToHex(message)); }
        std::vector<std::string>& sent;
    };
    State GetState(bool) override { return State::Ready; }
    std::unique_ptr<Stream> Open(Stream::Listener heard) override {
        listener = std::move(heard);
        return std::make_unique<Sink>(sent);
    }
    void OnJoin(const wire::JoinResponse& jr) override { told += "join" + std::to_string(jr.Members.size()) + " "; }
    void OnAct(const wire::ActResponse& ar) override { told += "act" + ar.CommandList.at(0) + " "; }
    void OnResult(const wire::ResultResponse& rr) override {
        told += "result" + std::to_string(int(rr.NextKyokuWaitTime)) + " ";
    }
    void OnCheckAlive() override { told += "alive "; }

    // Notes the reply as our writer gives it, or why there is none.
    template <class Call>
    engine::Routine Asking(Call call) {
        try {
            const auto reply = co_await client->Ask(std::move(call));
            told += ToHex(wire::Encode(reply));
        } catch (const HubError& error) {
            told += "status" + std::to_string(error.status) + " ";
        } catch (const wire::Malformed&) {
            told += "unreadable ";
        }
    }
    void Ask(auto call) { routines.Start(Asking(std::move(call))); }
    std::string Hears(std::string_view hex) {
        listener.received(FromHex(hex));
        return std::exchange(told, {});
    }

    std::vector<std::string> sent;
    std::string told;
    Stream::Listener listener;
    std::shared_ptr<RoomHubClient> client = RoomHubClient::Connect(*this, *this, [this] { told += "ended "; });
    engine::Clock clock;
    engine::Routines routines{clock};
};

TEST_F(Bytes, OfEachCallAndItsReply) {
    const auto exchange = [this](auto call, std::string_view bytes, const std::string& head, const std::string& value) {
        Ask(call);
        EXPECT_EQ(sent.back(), Hex(head + std::string(bytes)));
        EXPECT_EQ(Hears(head + value), Hex(value));
    };
    const std::string member = "9a a172 cd05dc 01 01 a141 94 c2 ca40400000 ca41500000 00 01 01 00 c0";
    exchange(hub::Join{"g", 0, "1.0", 12, "A"}, "98 a167 00 a3312e30 0c a141 00 00 00", "93 01 ce30025399",
             "93" + member + "a0 00");
    exchange(hub::Act{"r", "g", 0, "0,10,52,1"}, "94 a172 a167 00 a9302c31302c35322c31", "93 02 d28fd4dd2b", "c3");
    exchange(hub::Ready{"r", "g", 0, true}, "94 a172 a167 00 c3", "93 03 ce0bca3294",
             "96 a178 01 ca41500000 ca40400000 ca40d00000 91" + member);
    exchange(hub::Ready{"r", "g", 0, false}, "94 a172 a167 00 c2", "93 04 ce0bca3294", "c0");
    exchange(hub::CheckAlive{"g", 0}, "92 a167 00", "93 05 d2ce662498", "c3");
    exchange(hub::Leave{"r", "g", 0}, "93 a172 a167 00", "93 06 d2fa2f3260", "c2");
    exchange(hub::Comeback{"g", 0, "1"}, "93 a167 00 a131", "93 07 d29e2db90e", "93" + member + "a130 02");
    exchange(hub::FriendCreateOrJoin{"g", 0, "1", 12, "A", 2, true, "n", "p", "0", 1, 1},
             "9c a167 00 a131 0c a141 02 c3 a16e a170 a130 01 01", "93 08 ce1f1a1124", "93" + member + "a22d31 00");
    client->FireAndForget(hub::CheckAlive{"g", 0});
    EXPECT_EQ(sent.back(), Hex("92 d2ce662498 92 a167 00"));
}

TEST_F(Bytes, OfBroadcastsAndOfWhatCannotBeUsed) {
    const ExpectedError dropped("A message of the hub was dropped");
    for (int i = 0; i < 6; i++) Ask(hub::Join());
    const std::pair<const char*, const char*> cases[] = {
        {"92 ce56bf1d49 c0", "alive "},
        {"92 d2b2aa5f80 91 92 91a172 90", "join2 "},
        {"92 ce342160dc 92 90 91 a178", "actx "},
        {"92 ce737906a9 94 a0 ca41700000 c2 c0", "result15 "},
        {"92 ce737906a9 c0", ""},                // a result is never nil
        {"92 d2b2aa5f80 91 92 90 c0", ""},       // nor a member
        {"92 ce342160dc 92 90", ""},             // cut
        {"92 07 c0", ""},                        // no such broadcast
        {"93 63 ce30025399 c0", ""},             // nobody waits for it
        {"94 01 02 a178 c0", "status2 "},        //
        {"94 01 02 a178 c0", ""},                // doubled
        {"93 02 ce30025399 c0", "unreadable "},  // nor the reply to a join
        {"93 03 07 c3", "status13 "},            // of no known method
        {"93 04 c0 c0", "status13 "},
    };
    for (const auto& [bytes, expected] : cases) EXPECT_EQ(Hears(bytes), expected) << bytes;
    EXPECT_EQ(dropped.Count(), 3);
    client->Dispose();
    Ask(hub::Join());
    EXPECT_EQ(told, "ended status1 status1 status1 ");
}

TEST(Hub, RefusesWhatIsMalformedOrSomebodyElses) {
    TestServer server;
    server::Hub& real = server.real.GetHub();
    const std::string own = server.Register(), other = server.Register();
    std::vector<std::string> heard;
    const auto stream = real.Open([&](std::string message) { heard.push_back(std::move(message)); });
    const auto says = [&](const std::string& message) {
        heard.clear();
        real.Receive(stream, message);
        return heard.empty() ? "" : ToHex(heard.front());
    };
    const auto asks = [&]<class Call>(Call call) { return says(wire::HubMessage(1, Call::id, call)); };
    EXPECT_EQ(says(""), "");
    EXPECT_EQ(says(FromHex("91 01")), "");
    EXPECT_EQ(says(FromHex("93 01 07 90")).substr(0, 6), "94010c");
    EXPECT_EQ(says(FromHex("93 01 ce30025399 98 a1")).substr(0, 6), "940103");

    std::string rule = data::FriendGameSettingData().GetStringFormat();
    hub::FriendCreateOrJoin create{.generateId = own, .isCreate = true, .rule = rule.substr(1), .cpuNum = 3};
    asks(create);
    asks(hub::Join{.generateId = own, .hanchan = 3});
    asks(hub::Join{.generateId = own, .name = "A\u2028\u2028"});
    create.rule = rule;
    create.roomName.assign(60'000, 'a');
    asks(create);
    EXPECT_TRUE(real.Rooms().empty());
    create.roomName = "a";
    asks(create);
    const std::string roomId = real.Rooms().front().Id();
    EXPECT_EQ(asks(hub::Join{.generateId = other}).substr(0, 6), "940107");
    EXPECT_EQ(asks(hub::Ready{"another room", own, 0, true}), Hex("93 01 ce0bca3294 c0"));
    EXPECT_EQ(asks(hub::Act{roomId, own, 0, "0,10,1,1"}), Hex("93 01 d28fd4dd2b c2"));  // before its start data
    EXPECT_EQ(asks(hub::Leave{roomId, own, 0}), Hex("93 01 d2fa2f3260 c2"));
    const std::string startData = asks(hub::Ready{roomId, own, 0, true});
    EXPECT_GT(startData.size(), 1000u);
    EXPECT_EQ(startData.find(ToHex(own)), std::string::npos);

    const auto second = real.Open([](std::string) {});
    real.Receive(second, wire::HubMessage(1, hub::Join::id, hub::Join{.generateId = own, .platform = 1}));
    EXPECT_EQ(real.Rooms().size(), 1u) << "no second seat under another platform";
}

TEST(Loopback, TheHubsOwnAuthorityIsTrustedAndNoOther) {
    TestServer server;
    LoopbackHub hub(server.real.GetHub());
    const TestFolder elsewhere;
    Guest trusting(server), wary(server);
    hub.Connect(trusting.stage);
    hub.Connect(wary.stage, server::Certificates::In(elsewhere / "").authorityFile);
    trusting.Join();
    wary.Join();
    for (int second = 0; second < 40; second++) {
        hub.Settle();
        trusting.stage.Step(1);
        wary.stage.Step(1);
    }
    EXPECT_EQ(trusting.members.size(), 4u);
    EXPECT_TRUE(wary.joins.empty());
    EXPECT_EQ(wary.disconnects, std::vector{Room::DisconnectType::Error});
}

TEST(Loopback, TheHubTakesOneCallOfAStreamAtATimeAndEndsWhileOthersWait) {
    struct : server::HubAccounts {
        std::optional<Profile> Admit(const server::Entry&) override {
            joins++;
            return {};
        }
        std::string MatchStarts(const server::Entry&) override { return {}; }
        std::optional<Outcome> MatchEnds(const server::Entry&, const server::Standing&) override { return {}; }
        int joins = 0;
    } accounts;
    const TestFolder folder;
    const auto certificates = server::Certificates::In(folder / "");
    const auto arrivals = std::make_shared<engine::MainQueue>();
    server::Hub real(accounts, engine::Random(1));
    std::optional<server::HubListener> listener(std::in_place, real, arrivals, certificates, 0);
    const auto channel = DialHub("localhost", listener->Port(), certificates.authorityFile, arrivals);
    const auto stream = channel->Open({.received = [](const std::string&) {}, .ended = [] {}});
    for (int i = 0; i < 200; i++) stream->Send(wire::HubMessage(hub::Join::id, hub::Join()));
    for (int before = 0; before < 100; before = accounts.joins) {
        channel->GetState(true);
        arrivals->Run();
        ASSERT_LE(accounts.joins, before + 1);
    }
    listener.reset();
}

TEST(Loopback, TheCertificatesAreMadeOnceAndTheKeyIsTheUsersAlone) {
    namespace fs = std::filesystem;
    const TestFolder folder;
    EXPECT_EQ(server::Certificates::In(folder / "").key, server::Certificates::In(folder / "").key);
    EXPECT_EQ(fs::status(folder / "hub-key.pem").permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST(Loopback, CertificatesThatAreDamagedOrOfTwoMakingsAreMadeAnew) {
    const TestFolder folder, other;
    server::Certificates::In(other / "");
    for (const char* file : {"hub-authority.pem", "hub-certificate.pem", "hub-key.pem"})
        for (const std::string& wrong : {std::string("-----BEGIN"), engine::ReadFile(other / file)}) {
            server::Certificates::In(folder / "");
            std::ofstream(folder / file) << wrong;
            server::Certificates::In(folder / "");
            EXPECT_NE(engine::ReadFile(folder / file), wrong) << file;
        }
}

}  // namespace
}  // namespace online
