/*
 * Moves the director's time from two kinds of playables. A repeater gathers its sections on its
 * first play, then adds up frame time and goes back to the current section's start once its end is
 * reached; events pick another section or none. The time machine's track first collects the marker
 * times for its mixer, which in each frame looks through its inputs and jumps or pauses for those
 * that have weight and whose condition holds.
 */
#include "map/units/story/LoopTracks.h"

#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "engine/timeline/Director.h"
#include "map/units/story/BehaviourOf.h"

namespace game {

// Only the first play gathers the sections; a later one keeps the marker and the clock as they
// stand. Listening comes last, so that an event finds the sections filled in.
void SectionRepeater::OnPlay() {
    if (std::exchange(_init, true)) return;
    const std::vector<CircleData> sections = Sections();
    for (const CircleData& section : sections) _sections[section.marker] = section;
    if (!sections.empty()) curMarker = sections.front().marker;
    Listen();
}

void SectionRepeater::OnFrame(float delta, std::span<const float>) {
    const auto section = _sections.find(curMarker);
    if (curMarker.empty() || section == _sections.end()) return;
    // With a section from 2 to 5 the clock runs up from 0 to 5, goes back to 2, and from then on
    // repeats every 3 seconds. It stands still while no section is current.
    timer += delta;
    if (director && timer >= section->second.end) JumpToStart();
}

bool SectionRepeater::Select(const std::string& marker) {
    const bool known = _sections.contains(marker);
    curMarker = known ? marker : "";
    return known;
}

// Needs a known marker and a director, which the callers check first.
void SectionRepeater::JumpToStart() {
    timer = _sections.at(curMarker).start;
    director->SetTime(timer);
}

// ---- Loops and cycles

Ref<engine::Playable> LoopTrack::CreateMixer(engine::Director&, int) {
    const auto mixer = MakeRef<LoopMixerBehaviour>();
    mixer->clips = clips;
    return mixer;
}

std::vector<CircleData> LoopMixerBehaviour::Sections() const {
    std::vector<CircleData> sections;
    for (const engine::TimelineClip& clip : clips) {
        const auto* loop = dynamic_cast<const LoopClip*>(clip.asset.Get());
        if (!loop) continue;
        // The markers are lowered here but an event's isn't, so one in capitals finds nothing and
        // ends the repeating.
        sections.push_back(
            {engine::ToLower(loop->behavior.marker), static_cast<float>(clip.start), static_cast<float>(clip.end)});
    }
    return sections;
}

void LoopMixerBehaviour::Hear(const Value& body) {
    const auto* marker = body.If<std::string>();
    if (body.IsNone()) curMarker.clear();
    if (marker && Select(*marker) && director) JumpToStart();
}

Ref<engine::Playable> CycleClip::CreateBehaviour(engine::Director&) {
    return BehaviourOf<CycleBehaviour>(behavior);
}

void CycleBehaviour::Hear(const Value& body) {
    // Events for the loop track have the same name but carry a string or nothing, and are passed
    // over here.
    const auto* list = body.If<engine::List>();
    if (!list) return;
    if (list->items.size() < 3) throw std::invalid_argument("a cycle's event is a list of marker, jump and sender");
    const auto marker = list->items[0].As<std::string>();
    const bool jump = list->items[1].As<bool>();
    const auto* sender = list->items[2].As<engine::Playable*>();

    // Taken before Select, so after a null sender the section still becomes current, but OnFrame
    // has no director to send back.
    director = sender ? sender->director.Get() : nullptr;
    if (!Select(marker) || !jump) return;
    if (!director) return engine::Log::Error("ExecuteCommand->director == null");
    JumpToStart();
}

// ---- The time machine

namespace {

using MachineAction = TimeMachineSettings::TimeMachineAction;

std::string EditorNameOf(const TimeMachineSettings& clip) {
    switch (clip.action) {
        case MachineAction::Marker: return "● " + clip.markerLabel;
        case MachineAction::JumpToTime: return "↩ " + Value(clip.timeToJumpTo).ToText();
        case MachineAction::JumpToMarker: return "↩\uFE0E  " + clip.markerToJumpTo;
        default: return "||";
    }
}

}  // namespace

Ref<engine::Playable> TimeMachineTrack::CreateMixer(engine::Director&, int) {
    const auto mixer = MakeRef<TimeMachineMixerBehaviour>();
    for (engine::TimelineClip& clip : clips) {
        const auto* authored = dynamic_cast<const TimeMachineClip*>(clip.asset.Get());
        if (!authored) continue;
        if (authored->action == MachineAction::Marker) mixer->markerClips.emplace(authored->markerLabel, clip.start);
        clip.displayName = EditorNameOf(*authored);
    }
    return mixer;
}

Ref<engine::Playable> TimeMachineClip::CreateBehaviour(engine::Director&) {
    return BehaviourOf<TimeMachineBehaviour, TimeMachineSettings>(*this);
}

bool TimeMachineBehaviour::ConditionMet(const TimeMachineMixerBehaviour& mixer) const {
    if (condition != Condition::Event) return condition == Condition::Always;
    // Hear only ever sets an entry to true, so a block stays. A marker that no event has named yet
    // leaves the way open.
    const auto block = mixer.markerBlocks.find(markerToJumpTo);
    return block == mixer.markerBlocks.end() || !block->second;
}

void TimeMachineMixerBehaviour::OnFrame(float, std::span<const float> weights) {
    for (size_t i = 0; i < std::min(weights.size(), inputs.size()) && director; ++i) {
        auto* clip = weights[i] > 0 ? dynamic_cast<TimeMachineBehaviour*>(inputs[i].Get()) : nullptr;
        if (!clip || clip->clipExecuted || !clip->ConditionMet(*this)) continue;
        if (clip->action == MachineAction::JumpToTime) director->SetTime(clip->timeToJumpTo);
        // With marker "a" at 4 and an Event clip at 9 that jumps to it, the story goes round from
        // 4 to 9 until the event names "a"; then ConditionMet fails and the time runs on.
        if (clip->action == MachineAction::JumpToMarker) director->SetTime(TimeOf(clip->markerToJumpTo));
        if (clip->action != MachineAction::Pause) continue;
        // Without this mark the clip, which still has weight after a resume, would pause the
        // director again.
        clip->clipExecuted = true;
        director->Pause();
    }
}

double TimeMachineMixerBehaviour::TimeOf(const std::string& marker) const {
    const auto found = markerClips.find(marker);
    if (found == markerClips.end()) throw std::out_of_range("the time line has no marker \"" + marker + "\"");
    return found->second;
}

void TimeMachineMixerBehaviour::Hear(const Value& body) {
    if (const auto* marker = body.If<std::string>()) markerBlocks[*marker] = true;
}

}  // namespace game
