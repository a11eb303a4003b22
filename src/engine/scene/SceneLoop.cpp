/*
 * Drives the callbacks that the scene's components get during a frame. A component that goes live
 * waits in toStart until StartDue enters it in the phase lists and calls OnStarted; from then on
 * each Run walks one list in order of id. Follow switches an entry on and off in place, while
 * Leave only marks it, and the next Run of that phase sweeps it out. The lists thus keep their
 * shape while callbacks run, whatever those callbacks do.
 */
#include "engine/scene/SceneLoop.h"

#include "engine/core/Log.h"
#include "engine/scene/ForeignComponent.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/World.h"
#include "engine/scene/routines/RoutineRun.h"
#include "engine/time/Clock.h"

#include <algorithm>

namespace engine {
namespace {

using FrameCallback = void (Component::*)();

// An adaptor overrides every callback, so its script is asked instead.
bool NeedsCall(Component& component, std::string_view name) {
    const auto* foreign = dynamic_cast<const ForeignComponent*>(&component);
    if (!foreign) return true;
    // A component that is no ForeignComponent has already been let through, so it enters all four
    // phases at first; Leave can take it out of one later.
    return foreign->ParameterOf(name) || *TypeOf(static_cast<Object&>(component)).Own().id != typeid(Component);
}

// The oldest first.
std::vector<Component*> AllComponents(bool inactiveToo) {
    std::vector<Component*> all;
    for (const Transform* root : Lifecycle::Roots()) {
        std::ranges::copy(root->sceneObject->AllBelow<Component>(inactiveToo), std::back_inserter(all));
    }
    std::ranges::sort(all, {}, &Component::Id);
    return all;
}

// By place, since a call may add or destroy components, and a copy of the list would cost each frame.
template <class Call>
void TellEnabled(SceneObject& object, Call call) {
    for (size_t place = 0; place < object.Components().size();) {
        Component* component = object.Components()[place].Get();
        if (component->Enabled()) Guarded([&] { call(*component); });
        // Steps on only if the same component still stands here. With A, B, C, if the call on B at
        // place 1 removes B, C slides to place 1 and is told next; stepping on regardless would
        // skip it.
        if (place < object.Components().size() && object.Components()[place] == component) ++place;
    }
}

}  // namespace

// The started components that override one per-frame callback, the oldest first. Entries are only added and removed
// between two runs; meanwhile they are switched.
struct SceneLoop::Phase {
    struct Entry {
        Component* live;  // null while it gets no calls
        int32_t id;
        bool gone = false;
    };

    // A binary search, so the entries must stay sorted by id. Enlist takes the result as the place
    // to insert; Follow and Leave take it as the component's own entry, which holds only if its
    // bit in _phases is set.
    auto Place(const Component& component) { return std::ranges::lower_bound(entries, component.Id(), {}, &Entry::id); }

    template <FrameCallback call>
    void Run() {
        // Swept before the loop, since erasing inside it would shift entries under the iteration.
        if (std::exchange(anyGone, false)) std::erase_if(entries, [](const Entry& entry) { return entry.gone; });
        for (const Entry& entry : entries) {
            // Read at each entry's turn, so a component that an earlier callback of this run
            // disabled is passed over.
            if (Component* component = entry.live) Guarded([component] { (component->*call)(); });
        }
    }

    std::string_view name;
    std::vector<Entry> entries;
    bool anyGone = false;
};

struct SceneLoop::Lists {
    static Lists& Get() {
        // Never deleted, so the lists can still be reached from destructors that run as the
        // program exits.
        static Lists& lists = *new Lists;
        return lists;
    }

    Phase phases[PhaseCount] = {{"OnFixedStep"}, {"OnFrame"}, {"OnAfterFrame"}, {"OnGui"}};
    std::vector<Ref<Component>> toStart;
};

void SceneLoop::Follow(Component& component) {
    Lists& lists = Lists::Get();
    // Switching off and on before the start queues a component twice; StartDue lets only the first
    // entry through, by _started.
    if (component._live && !component._started && typeid(component) != typeid(Transform)) {
        lists.toStart.emplace_back(&component);
    }
    for (int i = 0; i < PhaseCount; ++i) {
        if (component._phases & 1 << i) lists.phases[i].Place(component)->live = component._live ? &component : nullptr;
    }
}

void SceneLoop::Leave(Component& component, int phase) {
    // Without its bit a component has no entry here, and Place would point at another's or at the
    // end.
    if (!(component._phases & 1 << phase)) return;
    Phase& left = Lists::Get().phases[phase];
    left.anyGone = left.Place(component)->gone = true;
    component._phases &= ~(1 << phase);
}

void SceneLoop::Forget(Component& component) {
    for (int i = 0; i < PhaseCount; ++i) Leave(component, i);
}

void SceneLoop::StartDue() {
    auto& toStart = Lists::Get().toStart;
    while (!toStart.empty()) {
        // Taken out before the walk, because OnStarted may make or enable components, which Follow
        // then adds to the fresh list. The outer loop starts those in the same call.
        auto due = std::exchange(toStart, {});
        std::ranges::sort(due, {}, [](const Ref<Component>& component) { return component->Id(); });
        for (const Ref<Component>& component : due) {
            // The order of the tests matters: one that was disabled before its turn keeps _started
            // false, so Follow queues it again when it is next enabled.
            if (!component->_live || std::exchange(component->_started, true)) continue;
            // Before OnStarted, because the entry is made live: if OnStarted disables the
            // component, Follow must find the entry to switch it off.
            Guarded([&] { Enlist(*component); });
            Guarded([&] { component->OnStarted(); });
        }
    }
}

void SceneLoop::Enlist(Component& component) {
    for (int i = 0; i < PhaseCount; ++i) {
        Phase& phase = Lists::Get().phases[i];
        if (!NeedsCall(component, phase.name)) continue;
        // Inserted by id, not appended: a component with id 5 that starts late goes between 3 and
        // 9.
        phase.entries.insert(phase.Place(component), {&component, component.Id()});
        component._phases |= 1 << i;
    }
}

void SceneLoop::RunFixedSteps() {
    while (Clock::TakeFixedStep()) {
        // Inside the loop, so what one fixed step makes is started before the next.
        StartDue();
        Lists::Get().phases[FixedStep].Run<&Component::OnFixedStep>();
    }
}

void SceneLoop::RunFrame() {
    StartDue();
    Lists::Get().phases[Frame].Run<&Component::OnFrame>();
}

void SceneLoop::RunAfterFrame() {
    StartDue();
    Lists::Get().phases[AfterFrame].Run<&Component::OnAfterFrame>();
}

void SceneLoop::RunRoutines() {
    detail::RoutineRun::ContinueDue();
}

void SceneLoop::DestroyDue() {
    Lifecycle::DestroyDue();
}

void SceneLoop::RunGui() {
    // Starts nothing: what became due since the last StartDue gets no OnGui yet.
    Lists::Get().phases[Gui].Run<&Component::OnGui>();
}

void SceneLoop::EndFrame() {
    detail::RoutineRun::ContinueAtEndOfFrame();
    Lifecycle::DestroyDue();
    Lifecycle::FreeDestroyed();
}

void SceneLoop::TellVisible(SceneObject& object, bool visible) {
    TellEnabled(object, [&](Component& component) {
        // Asks for _life rather than _live, so that an object which has just become inactive still
        // hears of it.
        if (component._life == Component::Life::Created) visible ? component.OnVisible() : component.OnInvisible();
    });
}

void SceneLoop::TellBeforeDraw(SceneObject& object, Camera& camera) {
    TellEnabled(object, [&](Component& component) {
        if (component._live) component.OnBeforeDraw(camera);
    });
}

void SceneLoop::TellImage(SceneObject& object, RenderTexture& from, RenderTexture& to) {
    TellEnabled(object, [&](Component& component) {
        if (component._live) component.OnImage(from, to);
    });
}

void SceneLoop::TellPaused(bool paused) {
    for (Component* component : AllComponents(false)) {
        // The list was gathered beforehand, so an earlier callback may have ended this component;
        // hence the look at its state.
        if (component->_life == Component::Life::Created) Guarded([&] { component->OnPaused(paused); });
    }
}

void SceneLoop::TellFocused(bool focused) {
    for (Component* component : AllComponents(false)) {
        if (component->_life == Component::Life::Created) Guarded([&] { component->OnFocused(focused); });
    }
}

void SceneLoop::Shutdown() {
    for (Component* component : AllComponents(true)) {
        if (component->_life == Component::Life::Created) Guarded([&] { component->OnQuit(); });
    }
    Lifecycle::EndWorld();
    detail::RoutineRun::StopAll();
    // The old lists die as a temporary, after empty ones have taken their place, so destructors
    // set off by the last Refs in toStart find lists that are whole.
    std::exchange(Lists::Get(), {});
    Lifecycle::EndWorld();  // once more, for what the last destructors made
    World::sceneLoaded.Clear();
}

}  // namespace engine
