#pragma once

namespace engine {

class Camera;
class Component;
class RenderTexture;
class SceneObject;

// The scene's side of the frame: what Engine and the drawing call.
class SceneLoop {
public:
    // Each first starts the components that are due.
    static void RunFixedSteps();
    static void RunFrame();
    static void RunAfterFrame();

    static void RunRoutines();
    static void DestroyDue();
    static void RunGui();

    // Routines that wait for it, destruction once more; then the memory of what was destroyed goes.
    static void EndFrame();

    // To the enabled components of an object, also of one that has just become inactive.
    static void TellVisible(SceneObject& object, bool visible);

    // To the enabled components of an active object.
    static void TellBeforeDraw(SceneObject& object, Camera& camera);
    static void TellImage(SceneObject& object, RenderTexture& from, RenderTexture& to);

    // To the components of all active objects, enabled or not.
    static void TellPaused(bool paused);
    static void TellFocused(bool focused);

    // OnQuit on all that were created; then all is destroyed, and the scene is as at the program's start.
    static void Shutdown();

private:
    friend class Component;
    friend class Lifecycle;

    enum PhaseName { FixedStep, Frame, AfterFrame, Gui, PhaseCount };
    struct Phase;
    struct Lists;

    static void Follow(Component& component);  // it was enabled or disabled
    static void Leave(Component& component, int phase);
    static void Forget(Component& component);
    static void StartDue();
    static void Enlist(Component& component);
};

}  // namespace engine
