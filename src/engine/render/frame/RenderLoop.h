#pragma once

namespace engine {

class Camera;

// The drawing's side of the frame: what Engine calls.
class RenderLoop {
public:
    // Each camera culls, calls OnBeforeDraw and records its items; then Draw::Frame shows this frame.
    static void Run();

    // For Camera::Draw. Throws inside a callback of the drawing.
    static void DrawNow(Camera& camera);

    // For the engine's end, after the scene's.
    static void Clear();
};

}  // namespace engine
