/*
 * Opens a GLFW window with an OpenGL ES context and passes its events on as engine input. The
 * callbacks set up by Listen run inside glfwPollEvents, so keys, text and mouse arrive while
 * FeedInput is called. Mouse events find their Window through the handle's user pointer and end in
 * _mouse, in the coordinates of the engine's screen.
 */
#include "engine/display/Window.h"

#include "engine/device/Application.h"
#include "engine/device/Screen.h"
#include "engine/display/Display.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"

#define GLFW_INCLUDE_NONE
#include <GLFW/glfw3.h>

namespace engine {
namespace {

constexpr std::pair<int, Key> windowKeys[] = {
    {GLFW_KEY_BACKSPACE, Key::Backspace},
    {GLFW_KEY_TAB, Key::Tab},
    {GLFW_KEY_ENTER, Key::Return},
    {GLFW_KEY_KP_ENTER, Key::KeypadEnter},
    {GLFW_KEY_ESCAPE, Key::Escape},
    {GLFW_KEY_SPACE, Key::Space},
    {GLFW_KEY_DELETE, Key::Delete},
    {GLFW_KEY_UP, Key::UpArrow},
    {GLFW_KEY_DOWN, Key::DownArrow},
    {GLFW_KEY_LEFT, Key::LeftArrow},
    {GLFW_KEY_RIGHT, Key::RightArrow},
    {GLFW_KEY_HOME, Key::Home},
    {GLFW_KEY_END, Key::End},
    {GLFW_KEY_LEFT_SHIFT, Key::LeftShift},
    {GLFW_KEY_RIGHT_SHIFT, Key::RightShift},
    {GLFW_KEY_LEFT_CONTROL, Key::LeftControl},
    {GLFW_KEY_RIGHT_CONTROL, Key::RightControl},
    {GLFW_KEY_LEFT_ALT, Key::LeftAlt},
};

// A key that repeats is released and pressed again.
void FeedWindowKey(GLFWwindow*, int code, int /*scanCode*/, int action, int /*modifiers*/) {
    const auto known = std::ranges::find(windowKeys, code, &std::pair<int, Key>::first);
    // Other keys are ignored here; the text they type comes through FeedWindowCharacter.
    if (known == std::end(windowKeys)) return;
    if (action != GLFW_PRESS) Input::Release(known->second);
    if (action != GLFW_RELEASE) Input::Press(known->second);
}

void FeedWindowCharacter(GLFWwindow*, unsigned code) {
    std::string text;
    AppendCodePoint(text, code);
    Input::Type(text);
}

// Smaller in the same shape where the monitor has no room for it with its frame.
void FitToMonitor(GLFWwindow* window, Vector2Int size) {
    GLFWmonitor* monitor = glfwGetPrimaryMonitor();
    if (!monitor) return;
    Vector2Int room;
    int left = 0, top = 0, right = 0, bottom = 0;
    glfwGetMonitorWorkarea(monitor, nullptr, nullptr, &room.x, &room.y);
    glfwGetWindowFrameSize(window, &left, &top, &right, &bottom);
    // The frame is taken off the room first. A window of 1000 by 2000 with 1000 by 1000 left for
    // it gets a share of 0.5 and becomes 500 by 1000.
    const float share = std::min(float(room.x - left - right) / size.x, float(room.y - top - bottom) / size.y);
    // A share of 0 or less means that the frame alone fills the work area; the size then stays as
    // it is.
    if (share > 0 && share < 1) glfwSetWindowSize(window, int(size.x * share), int(size.y * share));
}

[[noreturn]] void ThrowWindowError() {
    const char* reason = nullptr;
    // The reason stays null when GLFW has no error to report.
    glfwGetError(&reason);
    throw DisplayError(reason ? reason : "no window can be opened");
}

}  // namespace

// GLFW is never ended: that would unload the driver, whose memory the leak checker then reports.
Window::Window(int width, int height) {
    if (!glfwInit()) ThrowWindowError();
    // Hints affect only windows created after them.
    glfwWindowHint(GLFW_CLIENT_API, GLFW_OPENGL_ES_API);
    glfwWindowHint(GLFW_CONTEXT_CREATION_API, GLFW_EGL_CONTEXT_API);
    glfwWindowHint(GLFW_CONTEXT_VERSION_MAJOR, 3);
    glfwWindowHint(GLFW_RESIZABLE, GLFW_FALSE);
    // Hidden until it has its final size, so that nobody sees it shrink.
    glfwWindowHint(GLFW_VISIBLE, GLFW_FALSE);
    _handle = glfwCreateWindow(width, height, Application::product.c_str(), nullptr, nullptr);
    if (!_handle) ThrowWindowError();
    FitToMonitor(_handle, {width, height});
    glfwShowWindow(_handle);
    // The swap interval below applies to the current context, so this has to come first.
    glfwMakeContextCurrent(_handle);
    glfwSwapInterval(0);  // the engine keeps the pace
    Listen();
}

Window::~Window() {
    glfwDestroyWindow(_handle);
}

Vector2Int Window::PixelSize() const {
    Vector2Int size;
    // In pixels, which can differ from the window's own size on a scaled display.
    glfwGetFramebufferSize(_handle, &size.x, &size.y);
    return size;
}

void Window::Swap() {
    glfwSwapBuffers(_handle);
}

void Window::FeedInput() {
    // Comes before the events of this frame reach the mouse.
    _mouse.FollowFrame();
    glfwPollEvents();
    // A click on the close button merely sets a flag in GLFW; the window stays until it is
    // destroyed.
    if (glfwWindowShouldClose(_handle)) Application::Quit();
}

Window& Window::Of(GLFWwindow* handle) {
    return *static_cast<Window*>(glfwGetWindowUserPointer(handle));
}

void Window::Listen() {
    // GLFW keeps this address, so the Window must not move while its handle lives.
    glfwSetWindowUserPointer(_handle, this);
    glfwSetKeyCallback(_handle, FeedWindowKey);
    glfwSetCharCallback(_handle, FeedWindowCharacter);
    // GLFW takes plain function pointers, so the lambdas capture nothing and look up their Window
    // with Of.
    glfwSetCursorPosCallback(_handle, [](GLFWwindow* handle, double x, double y) { Of(handle).OnCursor(x, y); });
    glfwSetScrollCallback(_handle, [](GLFWwindow* handle, double, double by) { Of(handle)._mouse.Turn(float(by)); });
    glfwSetMouseButtonCallback(_handle, [](GLFWwindow* handle, int button, int action, int) {
        if (button == GLFW_MOUSE_BUTTON_LEFT) Of(handle)._mouse.SetPressed(action == GLFW_PRESS);
    });

    // GLFW reports the cursor when it moves, so its first position has to be asked for.
    double x = 0, y = 0;
    glfwGetCursorPos(_handle, &x, &y);
    OnCursor(x, y);
}

// The window counts from the top, and a window manager may have given it another size.
void Window::OnCursor(double x, double y) {
    int width = 0, height = 0;
    glfwGetWindowSize(_handle, &width, &height);
    // Guards the divisions. In a window of 500 by 1000 on a screen of 1000 by 2000, the cursor at
    // {250, 250} becomes {500, 1500}.
    if (width > 0 && height > 0)
        _mouse.Move({float(x / width * screen.width), float((1 - y / height) * screen.height)});
}

}  // namespace engine
