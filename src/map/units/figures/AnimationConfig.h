#pragma once

#include "engine/animation/Animator.h"
#include "foundation/Engine.h"

namespace game {

// The names of the animation states that all units of the map share. Main thread only.
class AnimationConfig {
public:
    using StateTable = std::vector<std::vector<std::string>>;

    // The rows of ANIMATION_2D_STATE_MAP. The first four are also those of all the other tables.
    enum Row { Walk, Attack, Die, Idle, Victory, Collect, Retreat };

    static constexpr std::string_view RUN = "run", WALK = "walk", IDLE = "idle", ATTACK = "attack", DIE = "die",
                                      WIN = "win", XIAO_DONG_ZUO = "xiaodongzuo",
                                      DISABLE_ACTION_PARAM = "disableAction";
    static constexpr std::string_view BOSSWALK = "diyuzhe_walk1", BOSSIDLE = "diyuzhe_idle1",
                                      BOSSATTACK = "diyuzhe_atk1", BOSSDIE = "diyuzhe_die1";
    static constexpr int Model2D = 0, Model3D = 1;
    static constexpr std::array<std::string_view, 4> NEW_ZMOBIE_ANI{WALK, ATTACK, DIE, IDLE};

    // By row and direction, as in "walk-3". The directions past the middle repeat those before it: they are mirrored.
    static StateTable ANIMATION_2D_STATE_MAP, ANIMATION_2D_STATE_MAP_16;
    static const std::string& State2D(int row, int direction);  // of the first; throws outside it

    // Until it is called, the hashes below are 0 and their tables empty.
    static void InitAnimationNameHash();
    static int StringToHash(std::string_view animationName);  // of RUN to XIAO_DONG_ZUO the kept one

    static inline int runHashId = 0, walkHashId = 0, idleHashId = 0, attackHashId = 0, dieHashId = 0, winHashId = 0,
                      xiaodongzuoHashId = 0, disableActionParamId = 0;
    static inline int bossWalkHashId = 0, bossIdleHashId = 0, bossAttackHashId = 0, bossDieHashId = 0;
    static inline std::vector<int> ANIMATION_3D_STATE_MAP, ANIMATION_BOSS_3D_STATE_MAP;

private:
    BOOST_DESCRIBE_CLASS(AnimationConfig, (),
                         (RUN, WALK, IDLE, ATTACK, DIE, WIN, XIAO_DONG_ZUO, DISABLE_ACTION_PARAM, BOSSWALK, BOSSIDLE,
                          BOSSATTACK, BOSSDIE, Model2D, Model3D, NEW_ZMOBIE_ANI, ANIMATION_2D_STATE_MAP,
                          ANIMATION_2D_STATE_MAP_16, InitAnimationNameHash, StringToHash, runHashId, walkHashId,
                          idleHashId, attackHashId, dieHashId, winHashId, xiaodongzuoHashId, disableActionParamId,
                          bossWalkHashId, bossIdleHashId, bossAttackHashId, bossDieHashId, ANIMATION_3D_STATE_MAP,
                          ANIMATION_BOSS_3D_STATE_MAP),
                         (), ())
};

// What the marks of story clips, and scripts, call on an animated object.
class AnimationEventManager : public Component {
public:
    void PauseEvent() const;  // the tweens whose target is the animator
    void CommonPlayAnim() const {}
    void PlayAnim(std::string_view clipName) const;
    void ShowDialog(int groupId, std::function<void()> callback) const;

private:
    Weak<engine::Animator> _anim;

    BOOST_DESCRIBE_CLASS(AnimationEventManager, (Component), (PauseEvent, CommonPlayAnim, PlayAnim, ShowDialog), (),
                         (_anim))
};

}  // namespace game
