// The bare engine, without the game: one of each thing that it draws. Drag and pinch move the camera, the button
// plays the effect, and the field takes keys.
namespace Views::stage {

namespace Options { float zoom = 1; }

void Open() {
    World::Load("Stage/Stage", SceneLoadMode::Additive);
    UIManager::FixCamera(World::Find("Stage"));
    Part("ui").Get<Panel>().SetRect(0, 0, UIManager::instance().kitWidth, UIManager::instance().kitHeight);
    Zoom(1);
    Gestures::swipe.Add(OnSwipe);
    Gestures::pinchIn.Add(OnPinchIn);
    Gestures::pinchOut.Add(OnPinchOut);
    WidgetListener::Get(Part("ui/button")).onClick.Add(OnClick);
    Show::Settle(0.3f);
}

SceneObject@ Part(const string&in path) { return World::Find("Stage/" + path); }

void Zoom(float by) {
    Options::zoom = Math::Clamp(Options::zoom * by, 0.5f, 3.0f);
    Part("rig").transform.SetLocalScale(Vector3(1, 1, 1) / Options::zoom);
}

void OnPinchIn(const Gesture@ gesture) { Zoom(1 / (1 + gesture.deltaPinch / 1000)); }
void OnPinchOut(const Gesture@ gesture) { Zoom(1 + gesture.deltaPinch / 1000); }

void OnSwipe(const Gesture@ gesture) {
    const Vector2 by = gesture.deltaPosition * (-7 / Options::zoom / Screen::Current().width);
    Part("rig").transform.Translate(Vector3(by.x, 0, by.y * 1.4f), Space::World);
}

void OnClick(SceneObject@) {
    ParticleSystem@ burst = cast<ParticleSystem>(Part("burst").Get("ParticleSystem"));
    burst.Stop(true, true);
    burst.Play(true);
}

}
