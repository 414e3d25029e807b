#pragma once

#include "app/program.h"
#include "online/session.h"
#include "ui/modal.h"

namespace app {

// It has loaded, and neither a fade nor the indicator covers it.
inline bool AwaitHome(Program& game) {
    game.Run(0.1);
    return game.Await([&game] {
        const engine::Object* loading = game.stage.Lasting().Find("loading");
        return game.stage.CurrentScene() == SceneName::OnlineHome && !(loading && loading->IsActive()) &&
               !game.stage.Shared<engine::SceneChange>().IsRunning();
    });
}

// Whatever has opened by itself.
inline void CloseDialogs(Program& game) {
    EXPECT_TRUE(game.Await([&game] {
        return !game.finger.Press("閉じる") && !game.finger.Press("close") && !ui::IsDialogOpen(game.stage.Scene());
    }));
}

// From the title, as a player who has a name.
inline void VisitHome(Program& game, const char* name = "すずめ") {
    if (game.store.saveData.userName.Get().empty()) game.store.saveData.userName = name;
    game.AwaitReplies();
    game.Tap("online");
    ASSERT_TRUE(AwaitHome(game));
}

// From now on the server's own answer to that call is changed so.
template <class Reply>
void Amend(TestServer& server, api::Call<Reply> call, std::function<void(std::type_identity_t<Reply>&)> change) {
    server.Intercept(call, [&server, change](const net::Request& request) {
        Reply reply = *wire::Decode<Reply>(server.Answer(request).body);
        change(reply);
        return net::Response{.body = wire::Encode(reply)};
    });
}

// With the friend dialog open, on the tab that is wanted.
inline void NameRoom(Program& game, const char* room = "へや", const char* word = "ひみつ") {
    game.Type("roomName", room);
    game.Type("passWord", word);
    game.Tap("decide");
}

}  // namespace app
