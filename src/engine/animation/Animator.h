#pragma once

#include "engine/animation/Animated.h"
#include "engine/animation/AnimatorController.h"
#include "engine/animation/ClipRun.h"

#include <map>

namespace engine {

// Goes through the states of a controller, taking at most one transition a frame. It has one layer, and blends nothing.
//
// Play changes Current at once; behaviours and the object follow in the animator's next step. Leaving a state undoes
// what its clip has changed. States and parameters go by name, or by the name's Hash.
class Animator : public Animated {
public:
    static int Hash(std::string_view name);  // 0 for the empty name

    // A missing state plays nothing and gives false. The running one starts again only when a time is given, in lengths
    // of the state.
    bool Play(int state, int layer = 0, std::optional<float> time = {});
    bool Play(std::string_view state, int layer = 0, std::optional<float> time = {}) {
        return Play(Hash(state), layer, time);
    }
    bool CrossFade(int state, float /*seconds*/) { return Play(state); }
    bool CrossFade(std::string_view state, float /*seconds*/) { return Play(state); }

    bool HasState(int state) const { return IndexOf(state).has_value(); }
    StateInfo Current();
    bool IsInitialised() const;  // it has a controller, and its object is active

    void SetTrigger(int id) { SetFloat(id, 1); }
    void ResetTrigger(int id) { SetFloat(id, 0); }
    void SetBool(int id, bool value) { SetFloat(id, value); }
    void SetFloat(int id, float value) { _parameters[id] = value; }
    void SetTrigger(std::string_view name) { SetTrigger(Hash(name)); }
    void ResetTrigger(std::string_view name) { ResetTrigger(Hash(name)); }
    void SetBool(std::string_view name, bool value) { SetBool(Hash(name), value); }
    void SetFloat(std::string_view name, float value) { SetFloat(Hash(name), value); }
    bool GetBool(int id) const { return GetFloat(id) != 0; }
    float GetFloat(int id) const;

    Ref<AnimatorController> controller;
    float speed = 1;
    bool keepStateWhenDisabled = false;  // else deactivating the object takes state and parameters back to the start

protected:
    void OnDisabled() override;
    void Advance(float seconds) override;

private:
    using Behaviours = std::vector<Ref<StateBehaviour>>;
    using Hook = void (StateBehaviour::*)(Animator&, const StateInfo&);

    // One stay in a state.
    struct Visit : Object {
        StateInfo Info() const;

        Ref<AnimatorController> controller;
        size_t state = 0;
        StateInfo info;
        Ref<ClipRun> run;
        Behaviours behaviours;
    };

    std::optional<size_t> IndexOf(int state) const;
    bool HasVisit();
    void Enter(size_t state, float time);
    void CopyBehaviours(size_t state);
    void TakeTransition();
    bool Holds(const Transition& transition, const StateInfo& info) const;
    void Tell(const Visit& visit, Hook hook);

    Ref<Visit> _visit;
    Ref<Visit> _shown;  // the one that the behaviours and the object know of
    std::map<int, float> _parameters;
    std::map<size_t, Behaviours> _behaviours;  // by state

    BOOST_DESCRIBE_CLASS(Animator, (Animated),
                         (Hash, (bool(int, int, std::optional<float>))Play,
                          (bool(std::string_view, int, std::optional<float>))Play, (bool(int, float))CrossFade,
                          (bool(std::string_view, float))CrossFade, HasState, Current, IsInitialised,
                          (void(int))SetTrigger, (void(int))ResetTrigger, (void(int, bool))SetBool,
                          (void(int, float))SetFloat, (void(std::string_view))SetTrigger,
                          (void(std::string_view))ResetTrigger, (void(std::string_view, bool))SetBool,
                          (void(std::string_view, float))SetFloat, GetBool, GetFloat, controller, speed,
                          keepStateWhenDisabled),
                         (), ())
};

}  // namespace engine
