#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/timeline/TimelineAsset.h"
#include "engine/widgets/Panel.h"
#include "foundation/Engine.h"

#include <deque>

// These clips show nothing: they give buttons of the scene a handler each time they start to play. A click ends with
// the notification "WAIT_FOR_TIMELINE_BUTTON_END", also after the time line's end.

namespace game {

// The handlers that a clip has left on one button. A click runs them all, and each takes one off.
class ButtonHooks {
public:
    void Add(SceneObject* button, std::function<void(SceneObject*)> handler);  // nothing without a button
    void RemoveOne();

private:
    std::deque<Subscription> _hooks;
};

class ButtonBehaviour : public engine::Playable {
public:
    void OnGuideButtonClick(SceneObject* obj);  // hides the button

    Weak<SceneObject> buttonObj;

private:
    void OnPlay() override;

    ButtonHooks _hooks;

    BOOST_DESCRIBE_CLASS(ButtonBehaviour, (engine::Playable), (OnGuideButtonClick, buttonObj), (), ())
};

class ButtonClip : public engine::ClipAsset {
public:
    std::string buttonObj;  // as the director resolves it

private:
    Ref<engine::Playable> CreateBehaviour(engine::Director& director) override;

    BOOST_DESCRIBE_CLASS(ButtonClip, (engine::ClipAsset), (buttonObj), (), ())
};

class ButtonTrack : public engine::Track {
    BOOST_DESCRIBE_CLASS(ButtonTrack, (engine::Track), (), (), ())
};

// ---- A choice: each of two buttons has the scripts queue some time lines, and closes the panel.

struct ChoiceSettings {
    std::vector<std::string> guideTimelineIdsA, guideTimelineIdsB;
};
BOOST_DESCRIBE_STRUCT(ChoiceSettings, (), (guideTimelineIdsA, guideTimelineIdsB))

class TimelineChoiceButtonBehaviour : public engine::Playable, public ChoiceSettings {
public:
    void OnGuideButtonAClick(SceneObject*) { Choose(guideTimelineIdsA); }
    void OnGuideButtonBClick(SceneObject*) { Choose(guideTimelineIdsB); }
    void HideButtonsAndSendMessage();

    Weak<SceneObject> buttonObjA, buttonObjB;
    Weak<engine::Panel> parentPanel;

private:
    void OnPlay() override;
    void Choose(const std::vector<std::string>& guideIds);

    ButtonHooks _hooksA, _hooksB;

    BOOST_DESCRIBE_CLASS(TimelineChoiceButtonBehaviour, (engine::Playable, ChoiceSettings),
                         (OnGuideButtonAClick, OnGuideButtonBClick, HideButtonsAndSendMessage, buttonObjA, buttonObjB,
                          parentPanel),
                         (), ())
};

class TimelineChoiceButtonClip : public engine::ClipAsset, public ChoiceSettings {
public:
    std::string buttonObjA, buttonObjB, parentPanel;  // as the director resolves them

private:
    Ref<engine::Playable> CreateBehaviour(engine::Director& director) override;

    BOOST_DESCRIBE_CLASS(TimelineChoiceButtonClip, (engine::ClipAsset, ChoiceSettings),
                         (buttonObjA, buttonObjB, parentPanel), (), ())
};

class TimelineChoiceButtonTrack : public engine::Track {
    BOOST_DESCRIBE_CLASS(TimelineChoiceButtonTrack, (engine::Track), (), (), ())
};

}  // namespace game
