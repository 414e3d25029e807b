#include "services/simulated/advert_screens.h"

#include <cmath>

#include "engine/stage.h"
#include "ui/buttons.h"
#include "ui/labels.h"
#include "ui/modal.h"

namespace services {
namespace {

using namespace engine;
namespace theme = ui::theme;

constexpr Point BannerSize{320, 50};
constexpr float PictureSide = 330;

void AddSimulationMark(Object& parent, std::string_view network) {
    parent.Add<ui::Badge>("模擬広告 " + std::string(network), theme::info);
}

// The strip above the canvas, for as long as it is shown.
class BannerStrip : public Row {
public:
    explicit BannerStrip(bool right) : Row({}, right ? Align::End : Align::Centre) {
        name = "banner";
        place = Both({.height = BannerSize.y, .anchor = {0.5f, 0}, .pivot = {0.5f, 1}, .stretch = {1, 0}});
        touchable = true;
    }
    void Draw(Painter& painter) override {
        Rect strip = painter.Surroundings();
        strip.height = Bounds().Bottom() - strip.y;
        painter.Box(strip, BoxStyle::Plain(theme::night));
    }

protected:
    void OnShown() override { GetStage().headroom = BannerSize.y; }
    void OnHidden() override { GetStage().headroom = 0; }
};

struct FullScreen {
    ui::Modal& modal;
    Object& picture;
    Column& words;
};

FullScreen AddFullScreen(Object& parent, std::string_view network, std::string_view product, std::string_view slogan) {
    auto& modal = parent.Add<ui::Modal>("advert", theme::scroll);
    auto& page = modal.Add<Column>(StackStyle(0, Padding::Even(theme::gap)));
    Row& head = page.Add<Row>(theme::gap);
    AddSimulationMark(head, network);
    head.Add(Grow());
    auto& body = page.Add<Flow>(Grow(), theme::margin, Align::Centre, Align::Centre);
    Object& picture = body.Add(Square(PictureSide));
    auto& words = body.Add<Column>(Width(PictureSide), theme::roomy);
    words.Add<Text>(theme::title, product);
    words.Add<Text>(theme::body, slogan);
    page.Add<Text>(theme::small, "広告のシミュレーションです。実在の商品・サービスではありません。");

    Button& close = ui::AddSignButton(head, "close");
    close.Attach<ui::BackKey>();
    close.clicked.Subscribe(modal, [&modal] { modal.Close(); });
    return {modal, picture, words};
}

// Sweets that dance in the light while the seconds run out.
class Commercial : public Component {
public:
    Commercial(const FullScreen& screen, int seconds)
        : rays(screen.picture.Add<Image>("effects/rays", theme::gold.Faded(0.5f))),
          sweets(screen.picture.Add<Image>("adverts/dumplings")),
          gauge(screen.words.Add<ui::Gauge>()),
          countdown(screen.words.Add<Text>(theme::strong)),
          length(float(seconds)) {
        rays.shines = sweets.glides = true;
    }
    bool Watched() const { return time >= length; }

protected:
    void OnFrame() override {
        time += GetClock().RealDelta();
        rays.rotation = time * 20;
        sweets.rotation = 5 * std::sin(time * 3);
        gauge.amount = Watched() ? 1 : time / length;
        countdown.text = Watched() ? "視聴完了！ 閉じると報酬を受け取れます"
                                   : "報酬まであと " + std::to_string(int(std::ceil(length - time))) + " 秒";
        countdown.style.colour = Watched() ? theme::gold : theme::ivory;
    }

private:
    Image &rays, &sweets;
    ui::Gauge& gauge;
    Text& countdown;
    float length, time = 0;
};

}  // namespace

Object& AddBannerAdvert(Object& parent, std::string_view network, bool right, std::function<void()> clicked) {
    auto& strip = parent.Add<BannerStrip>(right);
    auto& banner = strip.Add<Button>(Fixed(BannerSize.x, BannerSize.y), theme::Flat(theme::panel, theme::menu, {}));
    banner.clicked.Subscribe(banner, std::move(clicked));
    auto& line = banner.Add<Row>(StackStyle(theme::gap, Padding::Sides(theme::gap)));
    line.Add<Image>(Square(theme::touch), "adverts/tea");
    auto& words = line.Add<Column>(Grow());
    words.Add<Text>(theme::strong.In(theme::gold), "すずめ茶");
    words.Add<Text>(theme::small, "一局のあとに、一服。");
    AddSimulationMark(line, network);
    return strip;
}

void AddFullScreenAdvert(Object& parent, std::string_view network, std::function<void()> closed) {
    const FullScreen screen =
        AddFullScreen(parent, network, "雀のお宿", "ツキのない日は、月を見に。\n羽をのばせる露天風呂。");
    screen.picture.Add<Image>("adverts/inn");
    screen.modal.closed.Subscribe(screen.modal, std::move(closed));
}

void AddVideoAdvert(Object& parent, std::string_view network, int seconds, std::function<void(bool)> closed) {
    const FullScreen screen = AddFullScreen(parent, network, "三色同順だんご", "鳴いても、おいしさは下がりません。");
    const auto& commercial = screen.modal.Attach<Commercial>(screen, seconds);
    screen.modal.closed.Subscribe(screen.modal,
                                  [&commercial, closed = std::move(closed)] { closed(commercial.Watched()); });
}

}  // namespace services
