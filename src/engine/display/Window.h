#pragma once

#include "engine/display/Mouse.h"

struct GLFWwindow;

namespace engine {

// A window of a fixed size, or smaller in the same shape where the monitor has less room. Its OpenGL ES context is
// current while it lives.
class Window {
public:
    Window(int width, int height);  // throws DisplayError
    Window(const Window&) = delete;
    ~Window();

    Vector2Int PixelSize() const;
    void Swap();

    // What the player has done since the last call. Once a frame.
    void FeedInput();

private:
    static Window& Of(GLFWwindow* handle);
    void Listen();
    void OnCursor(double x, double y);

    GLFWwindow* _handle = nullptr;
    Mouse _mouse;
};

}  // namespace engine
