#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/widgets.h"
#include "table/view/film.h"
#include "table/view/particles.h"
#include "table/view/table_header.h"

namespace table {

// By the middle of a picture in each layout, and its size there.
engine::Place Centred(engine::Point portrait, engine::Point landscape, engine::Point tall, engine::Point wide);

// The picture falls with all its weight and lands at that moment.
void Slam(Film& film, double at, engine::Image& word, float from);

// Words, ink and light over the table. It takes the touches until the game goes on: they hurry it.
class Effect : public engine::Object {
public:
    Effect() : Object("effect", engine::Place{}), film(Attach<Film>()) { touchable = true; }

    // What is shown from now on shakes and leaves together.
    engine::Object& NewAct() { return *(act = &Add<Object>("act", engine::Place{})); }
    engine::Object& Act() { return *act; }
    // For a word that leaves them to be seen: the buttons at the table's top take their own presses.
    void SpareTheButtons() { top = TableHeader::Bottom; }

    // The names of great hands and great moments are written with these.
    static std::string Kanji(char32_t character) { return "words/kanji/" + std::to_string(std::uint32_t(character)); }

    // Unseen until something below brings them in.
    engine::Image& Picture(engine::Place place, std::string_view sprite, engine::Colour tint = engine::White);
    engine::Image& Light(engine::Place place, std::string_view sprite, engine::Colour tint);

    // All moments are those at which it is there; each motion begins a little earlier.
    void Slam(double at, engine::Image& word, float from) { table::Slam(film, at, word, from); }
    void Sweep(double at, engine::Place place, engine::Colour ink, engine::Fill::From from);  // a broad brush
    void Pop(double at, engine::Image& image, engine::Point from);                            // slips into its place

    void Flash(double at, engine::Place place, const char* sprite, engine::Colour light, float from, float to,
               double seconds = 0.3);
    void Shake(double at, float strength);
    void Scatter(engine::Place place, const Particles::Look& look) { act->Add<Particles>(place, look, &film); }
    // From then on the game goes on, and what is left fades.
    void Ends(double at, std::function<void()> finish);

    void Draw(engine::Painter& painter) override {  // ahead of their moments
        for (const auto& child : Children()) child->Rehearse(painter);
    }

    bool Hit(engine::Point local) const override { return local.y >= Bounds().y + top && Object::Hit(local); }

    Film& film;

protected:
    void OnPress(const engine::Pointer&) override { film.speed = 4; }

private:
    Object* act = this;
    float top = 0;
};

}  // namespace table
