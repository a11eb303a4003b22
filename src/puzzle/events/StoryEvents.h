/*
 * Carries the commands, notices and questions of stories, first-time guides and introduction
 * highlights. Commands and notices travel one way, some with an id or a step. Questions hold a
 * callback, through which the answer returns to the sender, since the events have no field for a
 * result. Create takes its arguments in the order of the Sets list, which for two of the
 * introduction events differs from the order of the fields.
 */
#pragma once

#include "foundation/events/ZGameEvent.h"
#include "puzzle/core/board/ZCoordinate.h"

namespace engine {
// Declared by name only, which is enough to name Weak<engine::RectTransform> below; code that uses
// the object itself needs the class's own header.
class RectTransform;
}

// Story steps, the guides of the first-time experience (Fte) and the introduction's highlights.
namespace game::GameEvents {

struct StoryNextStep : ZGameEventBase<StoryNextStep> {};
struct StorySkip : ZGameEventBase<StorySkip> {};
struct StoryForceFinishAll : ZGameEventBase<StoryForceFinishAll> {};
struct StoryJumpToLastStep : ZGameEventBase<StoryJumpToLastStep> {};
struct StoryCloseCurrentDialog : ZGameEventBase<StoryCloseCurrentDialog> {};
struct CheckRectListForStory : ZGameEventBase<CheckRectListForStory> {};
struct FteForceFinishAll : ZGameEventBase<FteForceFinishAll> {};
struct StartChangeNameFte : ZGameEventBase<StartChangeNameFte> {};
struct EndChangeNameFte : ZGameEventBase<EndChangeNameFte> {};
struct IntroReverseStep : ZGameEventBase<IntroReverseStep> {};

struct StoryStart : ZGameEventBase<StoryStart> {
    std::string storyId;
    static constexpr Sets<&StoryStart::storyId> Create{};
};

struct StoryEnd : ZGameEventBase<StoryEnd> {
    std::string storyId;
    static constexpr Sets<&StoryEnd::storyId> Create{};
};

struct StoryNextStory : ZGameEventBase<StoryNextStory> {
    int optId = 0;
    static constexpr Sets<&StoryNextStory::optId> Create{};
};

struct StoryStepTriggered : ZGameEventBase<StoryStepTriggered> {
    int step = 0;
    static constexpr Sets<&StoryStepTriggered::step> Create{};
};

struct HasStoryRunning : ZGameEventBase<HasStoryRunning> {
    // The answer is a plain yes or no, whereas IsThereStoryRunning hands over a string, so a
    // callback written for one does not fit the other.
    std::function<void(bool)> callback;
    static constexpr Sets<&HasStoryRunning::callback> Create{};
};

struct IsThereStoryRunning : ZGameEventBase<IsThereStoryRunning> {
    std::function<void(const std::string&)> callback;
    static constexpr Sets<&IsThereStoryRunning::callback> Create{};
};

struct IsOpenDialogInStoryEnd : ZGameEventBase<IsOpenDialogInStoryEnd> {
    int currentStep = 0;
    std::function<void(bool)> callback;
    // The step comes first and the callback second, as in GetRectListForStory.
    static constexpr Sets<&IsOpenDialogInStoryEnd::currentStep, &IsOpenDialogInStoryEnd::callback> Create{};
};

struct IsUIElementsHiddenByStory : ZGameEventBase<IsUIElementsHiddenByStory> {
    std::function<void(bool)> callback;
    static constexpr Sets<&IsUIElementsHiddenByStory::callback> Create{};
};

struct GetRectListForStory : ZGameEventBase<GetRectListForStory> {
    int stepId = 0;
    // The list arrives by reference and may not outlive the call, so a receiver that needs it
    // later must copy it.
    std::function<void(const std::vector<Vector4>&)> callback;
    static constexpr Sets<&GetRectListForStory::stepId, &GetRectListForStory::callback> Create{};
};

struct WeeklyOpenStoryNeeded : ZGameEventBase<WeeklyOpenStoryNeeded> {
    std::function<void(bool)> callback;
    static constexpr Sets<&WeeklyOpenStoryNeeded::callback> Create{};
};

struct FteStart : ZGameEventBase<FteStart> {
    std::string fteId;
    static constexpr Sets<&FteStart::fteId> Create{};
};

struct FteEnd : ZGameEventBase<FteEnd> {
    std::string fteId;
    static constexpr Sets<&FteEnd::fteId> Create{};
};

struct FteTriggerNextOne : ZGameEventBase<FteTriggerNextOne> {
    std::string fteName;
    static constexpr Sets<&FteTriggerNextOne::fteName> Create{};
};

struct IsCoordValidInFTE : ZGameEventBase<IsCoordValidInFTE> {
    ZCoordinate coord;
    // The answer is a bool without the coordinate, so a sender that asks about several cells must
    // capture which one it meant.
    std::function<void(bool)> validCallback;
    static constexpr Sets<&IsCoordValidInFTE::coord, &IsCoordValidInFTE::validCallback> Create{};
};

struct IsCoordsValidInFTE : ZGameEventBase<IsCoordsValidInFTE> {
    // Takes a whole list in one event, but validCallback still receives a single bool and does not
    // tell which coordinate failed.
    std::vector<ZCoordinate> coords;
    std::function<void(bool)> validCallback;
    static constexpr Sets<&IsCoordsValidInFTE::coords, &IsCoordsValidInFTE::validCallback> Create{};
};

struct IntroClickTarget : ZGameEventBase<IntroClickTarget> {
    std::vector<std::string> intros;
    bool isMask = false;
    static constexpr Sets<&IntroClickTarget::intros, &IntroClickTarget::isMask> Create{};
};

struct IntroUpdateHighlight : ZGameEventBase<IntroUpdateHighlight> {
    Weak<engine::RectTransform> area;
    std::vector<std::string> intros;
    // intros comes before area here, the reverse of the fields, so a call reads Create(intros,
    // area).
    static constexpr Sets<&IntroUpdateHighlight::intros, &IntroUpdateHighlight::area> Create{};
};

struct IntroUpdateTouchable : ZGameEventBase<IntroUpdateTouchable> {
    // Weak, so the event does not keep the area alive if its screen is destroyed.
    Weak<engine::RectTransform> area;
    std::vector<std::string> intros;
    static constexpr Sets<&IntroUpdateTouchable::intros, &IntroUpdateTouchable::area> Create{};
};

}  // namespace game::GameEvents
