#include "engine/display/Display.h"

#include "engine/core/io/Files.h"
#include "engine/device/Screen.h"
#include "engine/display/Painter.h"
#include "engine/display/Window.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <fmt/format.h>
#include <png.h>

// The leak checker asks for these two by name. Mesa's software driver loses a block of its own over some frames; and
// the checker guesses the size of the driver's thread-local blocks, now and then so wrongly that it crashes.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:swrast_dri.so";
}
extern "C" const char* __lsan_default_options() {
    return "print_suppressions=0:intercept_tls_get_addr=0";
}

namespace engine {
namespace {

// It stays for the whole process: ending it would unload the driver, whose memory the leak checker then reports.
void UseContextWithoutScreen() {
    static const EGLDisplay display =
        eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    static const EGLContext context = [] {
        constexpr EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        if (!eglInitialize(display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_ES_API)) return EGL_NO_CONTEXT;
        return eglCreateContext(display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, version);
    }();
    if (context == EGL_NO_CONTEXT || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context)) {
        throw DisplayError("there is no driver for OpenGL ES 3");
    }
}

}  // namespace

Display::Display(Kind kind, const std::filesystem::path& font) {
    if (kind == Kind::Window) {
        _window = std::make_unique<Window>(screen.width, screen.height);
    } else {
        UseContextWithoutScreen();
    }
    _painter = std::make_unique<Painter>(font);
}

Display::~Display() = default;

void Display::FollowFrame() {
    if (!_window) return _painter->PaintLasting();
    _painter->PaintFrame();
    _painter->TheGpu().ShowInWindow(_window->PixelSize());
    _window->Swap();
    _window->FeedInput();
}

Image Display::Picture() {
    _painter->PaintFrame();
    return _painter->TheGpu().ReadScreen();
}

void Display::SavePicture(const std::filesystem::path& file) {
    const Image image = Picture();
    png_image png{.version = PNG_IMAGE_VERSION,
                  .width = png_uint_32(image.width),
                  .height = png_uint_32(image.height),
                  .format = PNG_FORMAT_RGBA};
    size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    Bytes bytes(size);
    const int bottomUp = -image.width * int(sizeof(Colour32));
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, image.pixels.data(), bottomUp, nullptr)) {
        throw FileError(fmt::format("{} can't be written: {}", file.string(), png.message));
    }
    WriteFile(file, std::span(bytes).first(size));
}

}  // namespace engine
