#pragma once

#include "city/heroes/HeroBoard.h"
#include "collections/Singleton.h"
#include "engine/behaviour/Node.h"

#include <deque>

namespace game {

class AudioSourceData;

// What one hero decides by: his blackboard, the branches of HeroBranches.cpp, and the sound of his work. It may be
// started again after Recycle, with the keys as they were. Main thread only.
class HeroBehaviourTree : public Object {
public:
    explicit HeroBehaviourTree(Blackboard& parent);
    static Ref<HeroBehaviourTree> Make(Blackboard& parent) { return MakeRef<HeroBehaviourTree>(parent); }
    ~HeroBehaviourTree() override;

    Blackboard& blackboard() const { return *_blackboard; }
    HeroEntity* entity() const;

    void Start(HeroEntity& entity);
    void Recycle();
    void UpdateBlackboards();

    // His one sound, where he stands. It plays once, whatever the names say.
    void PlayLoopAudio(const std::string& name);
    void PlayLoopAudioByResource(int res);  // by a land's event type
    void StopLoopAudio();
    void Update3DAudio();  // takes it to where he stands now

    void PlayOnceAudio(const std::string& name);

private:
    Ref<engine::behaviour::Node> CreateBehaviourTree();
    void OnVisibleChanged(engine::behaviour::Change, Value);
    AudioSourceData* OwnSound() const;

    const Ref<Blackboard> _blackboard;
    Weak<HeroEntity> _entity;
    Ref<AudioSourceData> _audioData;
    int32_t _audioId = 0;
    const Ref<engine::behaviour::Node> _root;

    BOOST_DESCRIBE_CLASS(HeroBehaviourTree, (),
                         (Make, blackboard, Start, Recycle, UpdateBlackboards, PlayLoopAudio, PlayLoopAudioByResource,
                          StopLoopAudio, Update3DAudio, PlayOnceAudio),
                         (), ())
};

// Builds trees ahead of their use. None is ever given back.
class BTFactory : public Object, public Singleton<BTFactory> {
public:
    static constexpr int Count = 40;

    static BTFactory& instance() { return Instance(); }

    void Initialize(Blackboard& parent);

    // Both throw before Initialize.
    Ref<HeroBehaviourTree> Create() const;
    Ref<HeroBehaviourTree> Get();

private:
    friend Singleton;

    BTFactory() = default;

    Ref<Blackboard> _parentBlackboard;
    std::deque<Ref<HeroBehaviourTree>> _caches;

    BOOST_DESCRIBE_CLASS(BTFactory, (), (Count, instance, Initialize, Create, Get), (), ())
};

}  // namespace game
