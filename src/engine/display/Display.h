#pragma once

#include "engine/assets/Image.h"

#include <filesystem>
#include <memory>

namespace engine {

class Painter;
class Window;

// There is no screen, driver or font to draw with.
class DisplayError : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

// Shows Draw::Frame() at the size of `screen`, and feeds Input from its window. Nothing else of the engine knows it,
// and the game behaves the same without it. One at a time.
class Display {
public:
    enum class Kind { Window, Offscreen };

    static constexpr const char* systemFont = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";

    // Throws DisplayError.
    explicit Display(Kind kind, const std::filesystem::path& font = systemFont);
    ~Display();

    // After each frame. A window shows it and takes the player's input; closing it calls Application::Quit. Without a
    // window only that is drawn which later frames may show: what was drawn into textures once.
    void FollowFrame();

    // The last frame, opaque.
    Image Picture();
    void SavePicture(const std::filesystem::path& file);  // as a PNG; throws FileError

private:
    std::unique_ptr<Window> _window;  // the painter needs its context to the end
    std::unique_ptr<Painter> _painter;
};

}  // namespace engine
