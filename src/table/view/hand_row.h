#pragma once

#include <vector>

#include "engine/object.h"
#include "rules/hai.h"
#include "rules/mentsu.h"

namespace table {

class GameTable;
class PlayerBase;

// What a finger does to a tile of the user's hand.
struct HandTouch {
    virtual ~HandTouch() = default;
    virtual void Entered(rules::HaiData&) {}
    virtual void Pressed(rules::HaiData&) {}
    virtual void Released(rules::HaiData&, bool /*dragged*/, bool /*hovered*/) {}
    virtual void Left(rules::HaiData&) {}
};

// A tile of the user's hand.
class HandTile : public engine::Object {
public:
    HandTile(GameTable& t, rules::HaiData& h) : table(t), hai(h) { touchable = true; }
    void Draw(engine::Painter& painter) override;
    void MoveTo(engine::Point where, bool slide);

    GameTable& table;
    rules::HaiData& hai;
    bool raised = false;
    bool blocked = false;  // somebody has just won on its kind
    bool IsStill() const { return time >= 1; }

protected:
    void OnFrame() override;
    void OnEnter(const engine::Pointer&) override;
    void OnPress(const engine::Pointer&) override;
    void OnRelease(const engine::Pointer& pointer) override;
    void OnExit(const engine::Pointer&) override;

private:
    engine::Point from, to;
    float time = 1, lift = 0, bob = 0;
};

// The user's hand at the lower edge of the screen, sorted, the drawn tile apart.
class HandRow : public engine::Object {
public:
    explicit HandRow(GameTable& t);

    void Update(const PlayerBase& player, bool slide);
    void Clear();
    void Raise(const rules::HaiData* hai);  // lowers the others; null lowers all
    void Block(const std::vector<int>& kinds);
    HandTile* Find(const rules::HaiData& hai) const;
    bool IsStill() const;  // no tile is sliding
    engine::Rect TileArea(int index) const;  // on the canvas
    engine::Rect MeldArea() const;  // on the canvas, for the tiles that are there now

    HandTouch* touch = nullptr;

private:
    struct Measure {
        float tile, left, bottom, right;
        float High() const { return tile * 1.35f; }
    };
    Measure Measures() const;
    GameTable& table;
    std::vector<HandTile*> tiles;
};

}  // namespace table
