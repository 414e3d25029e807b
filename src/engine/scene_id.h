#pragma once

#include <compare>
#include <type_traits>

namespace engine {

// A value of the enumeration in which a game lists its scenes.
class SceneId {
public:
    constexpr SceneId() = default;
    template <class Name>
        requires std::is_enum_v<Name>
    constexpr SceneId(Name name) : number(int(name)) {}
    constexpr explicit SceneId(int ofNumber) : number(ofNumber) {}

    constexpr int Number() const { return number; }
    friend constexpr auto operator<=>(SceneId, SceneId) = default;

private:
    int number = -1;  // none
};

}  // namespace engine
