#pragma once

namespace data {

// What a build tells the server about itself, in the form field "platform".
enum class Platform { None = -1, Android, iOS, OtherStore, WebGL, Windows };

// The server keeps this build's players under the first number, whatever they run it on.
inline constexpr Platform currentPlatform = Platform::Android;

constexpr bool FixHorizontalOrientation(Platform platform = currentPlatform) {
    return platform == Platform::WebGL || platform == Platform::Windows;
}

}  // namespace data
