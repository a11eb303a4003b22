/*
 * Ties buttons of the scene to the time line. When a clip's behaviour is made, the director turns
 * authored names into scene objects; each start of play then leaves one more handler on the
 * buttons. A click runs those handlers, which send the button event, close what was shown and take
 * hooks off again. The choice also passes the ids of the chosen side to the scripts first.
 */
#include "map/units/story/ButtonTracks.h"

#include "engine/timeline/Director.h"
#include "engine/widgets/WidgetListener.h"
#include "map/units/story/BehaviourOf.h"
#include "map/units/story/StoryListener.h"
#include "map/units/story/StoryScripts.h"

namespace game {

// The subscription is what keeps the handler on the button, so it has to be stored.
void ButtonHooks::Add(SceneObject* button, std::function<void(SceneObject*)> handler) {
    if (button) _hooks.push_back(engine::WidgetListener::Get(button)->onClick.Add(std::move(handler)));
}

// The oldest, which is the one that runs: the others are still to be called.
void ButtonHooks::RemoveOne() {
    if (!_hooks.empty()) _hooks.pop_front();
}

Ref<engine::Playable> ButtonClip::CreateBehaviour(engine::Director& director) {
    const auto behaviour = MakeRef<ButtonBehaviour>();
    behaviour->buttonObj = director.Resolve(buttonObj);
    return behaviour;
}

void ButtonBehaviour::OnPlay() {
    // The handler holds a reference to the behaviour, which thus lives on for a click after the
    // time line has ended.
    _hooks.Add(buttonObj, [self = Ref<ButtonBehaviour>(this)](SceneObject* obj) { self->OnGuideButtonClick(obj); });
}

void ButtonBehaviour::OnGuideButtonClick(SceneObject*) {
    StoryEvents::Send(StoryEvents::buttonPressed);
    if (buttonObj) buttonObj->SetActive(false);
    // Comes last, because the hook holds a reference to this object.
    _hooks.RemoveOne();
}

Ref<engine::Playable> TimelineChoiceButtonClip::CreateBehaviour(engine::Director& director) {
    // Copies just the id lists; the buttons and the panel are names in the clip and objects in the
    // behaviour, so they are resolved one by one.
    const auto behaviour = BehaviourOf<TimelineChoiceButtonBehaviour, ChoiceSettings>(*this);
    behaviour->buttonObjA = director.Resolve(buttonObjA);
    behaviour->buttonObjB = director.Resolve(buttonObjB);
    if (const SceneObject* panel = director.Resolve(parentPanel)) behaviour->parentPanel = panel->Get<engine::Panel>();
    return behaviour;
}

void TimelineChoiceButtonBehaviour::OnPlay() {
    const Ref<TimelineChoiceButtonBehaviour> self(this);
    _hooksA.Add(buttonObjA, [self](SceneObject* obj) { self->OnGuideButtonAClick(obj); });
    _hooksB.Add(buttonObjB, [self](SceneObject* obj) { self->OnGuideButtonBClick(obj); });
}

void TimelineChoiceButtonBehaviour::Choose(const std::vector<std::string>& guideIds) {
    StoryScripts::PlayGuides(MakeRef<engine::List>(std::vector<Value>(guideIds.begin(), guideIds.end())));
    HideButtonsAndSendMessage();
}

// A play hooks both buttons, so one choice takes a hook off each, and the other button loses its
// handler too. After two plays, a click on A runs two handlers, and between them they empty both
// queues.
void TimelineChoiceButtonBehaviour::HideButtonsAndSendMessage() {
    _hooksA.RemoveOne();
    _hooksB.RemoveOne();
    if (parentPanel) {
        parentPanel->SetEnabled(false);
        parentPanel->sceneObject->SetActive(false);
    }
    StoryEvents::Send(StoryEvents::buttonPressed);
}

}  // namespace game
