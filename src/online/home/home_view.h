#pragma once

#include <array>

#include "online/home/game_panel.h"
#include "online/home/home.h"
#include "ui/screen.h"

namespace ui {
class DeviceOrientationScroll;
}

namespace online {

// What the online home shows: the three game types in the middle, the player and all side doors around them.
class HomeView : public ui::Screen {
public:
    explicit HomeView(Home& of);
    HomeView(const HomeView&) = delete;

    void Show(const Season& season);  // in every frame
    GamePanel& GetLayout(data::GameType type) { return *onlineLayout[std::size_t(type)]; }
    Home::Look& Offer(Home::Entry entry, std::function<void()> pressed);
    engine::Row& PassPlace() { return *passPlace; }

    engine::Subject<> rename;

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    struct Door {
        Home::Look look{.shown = false};
        std::function<void()> pressed;
    };
    void AddWallet();
    void AddPlayer();
    void AddDoor(Home::Entry entry, const char* label, const char* sign);
    void PlacePlayer();

    Home& home;
    std::array<GamePanel*, 3> onlineLayout{};
    std::array<Door, Home::Shop + 1> doors;
    ui::DeviceOrientationScroll* scroll;
    engine::Row *player, *passPlace, *foot, *dock;
    engine::Image* userIconFrame;
    engine::Text *haveCoinText, *userName, *battleFreeTimeText, *rpUpTimeText, *durationText;
};

}  // namespace online
