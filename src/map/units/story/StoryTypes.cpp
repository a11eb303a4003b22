/*
 * Registers the types of the story tracks and their helpers with the engine's type list, in one
 * function that is grouped by header.
 */
#include "engine/core/types/TypeOf.h"
#include "engine/timeline/Director.h"
#include "map/units/MapUnitTypes.h"
#include "map/units/story/ButtonTracks.h"
#include "map/units/story/DialogTracks.h"
#include "map/units/story/LoopTracks.h"
#include "map/units/story/StoryCamera.h"
#include "map/units/story/TimelineHeroInfoMap.h"

namespace game {

// A new track needs its clip and behaviour here too, and nested enums are named one by one.
// Settings that are only inherited, such as TimeMachineSettings, aren't listed, while
// LoopBehaviour and CycleSettings, which are fields of their clips, are. The abstract bases
// StoryListener and SectionRepeater are listed as well.
void AddStoryTypes() {
    using engine::Types;
    Types::Add<StoryListener, TimelineDialogContext, DialogTrack, DialogClip, DialogBehaviour, BubbleTrack, BubbleClip,
               BubbleBehaviour, TimelineDialogAsset, TimelineDialogPlayableBehaviour, DialogSettings::EndType,
               BubbleSettings::ExitWay>();
    Types::Add<CircleData, SectionRepeater, LoopTrack, LoopClip, LoopBehaviour, LoopMixerBehaviour, CycleTrack,
               CycleClip, CycleSettings, CycleBehaviour, TimeMachineTrack, TimeMachineClip, TimeMachineBehaviour,
               TimeMachineMixerBehaviour, TimeMachineSettings::TimeMachineAction, TimeMachineSettings::Condition>();
    Types::Add<ButtonTrack, ButtonClip, ButtonBehaviour, TimelineChoiceButtonTrack, TimelineChoiceButtonClip,
               TimelineChoiceButtonBehaviour>();
    Types::Add<CameraTrack, CameraClip, CameraBehaviour, TimeLineCamera, TimelineHeroInfo, TimelineHeroInfoMap,
               CameraMoveSettings::CameraOperaType, CameraMoveSettings::CameraUpdateWay>();
}

}  // namespace game
