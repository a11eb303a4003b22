#include "city/heroes/tree/HeroBehaviourTree.h"

#include "city/heroes/HeroEntity.h"
#include "platform/audio/AudioFacade.h"

namespace game {

HeroBehaviourTree::HeroBehaviourTree(Blackboard& parent)
    : _blackboard(MakeRef<Blackboard>(&parent, parent.GetClock())), _root(CreateBehaviourTree()) {
    _blackboard->Observe(BlackboardName::ALL_VISIBLE, this, &HeroBehaviourTree::OnVisibleChanged);
    _blackboard->Observe(BlackboardName::VISIBLE, this, &HeroBehaviourTree::OnVisibleChanged);
}

HeroBehaviourTree::~HeroBehaviourTree() = default;

HeroEntity* HeroBehaviourTree::entity() const {
    return _entity;
}

void HeroBehaviourTree::Start(HeroEntity& entity) {
    const Ref<HeroBehaviourTree> self(this);
    _entity = &entity;
    _root->Start();
}

void HeroBehaviourTree::Recycle() {
    const Ref<HeroBehaviourTree> self(this);
    StopLoopAudio();
    _root->Stop();
    _entity = nullptr;  // it may show another hero soon
}

void HeroBehaviourTree::UpdateBlackboards() {
    if (_entity) _entity->UpdateBlackboards();
}

void HeroBehaviourTree::OnVisibleChanged(engine::behaviour::Change, Value) {
    if (const Ref shown = _entity.Lock()) shown->Show(IsHeroShown(*_blackboard));
}

void HeroBehaviourTree::PlayLoopAudio(const std::string& name) {
    StopLoopAudio();
    _audioData = AudioFacade::PlayOnce3D(name, _entity->transform->Position());
    if (!_audioData) return;
    _audioId = _audioData->audioId;
    _audioData->SetMaxDistance(0.2f);
}

void HeroBehaviourTree::PlayLoopAudioByResource(int res) {
    PlayLoopAudio(res == 1 || res == 5 ? "audio_sound_scavenge_chopWood"
                  : res == 7           ? "audio_sound_scavenge_fruitSearch"
                                       : "audio_sound_scavenge_search");
}

// A record whose sound has ended is pooled, and may be playing somebody else's.
AudioSourceData* HeroBehaviourTree::OwnSound() const {
    return _audioData && _audioData->audioId == _audioId ? _audioData.Get() : nullptr;
}

void HeroBehaviourTree::StopLoopAudio() {
    if (OwnSound()) AudioFacade::StopSound(OwnSound());
    _audioData = nullptr;
}

void HeroBehaviourTree::Update3DAudio() {
    if (!OwnSound() || !_audioData->sourceObject || !_entity || !_entity->transform) return;
    _audioData->sourceObject->transform->SetPosition(_entity->transform->Position());
}

void HeroBehaviourTree::PlayOnceAudio(const std::string& name) {
    AudioFacade::PlayOnce(name, false, true);
}

void BTFactory::Initialize(Blackboard& parent) {
    _parentBlackboard = &parent;
    _caches.clear();
    for (int i = 0; i < Count; ++i) _caches.push_back(Create());
}

Ref<HeroBehaviourTree> BTFactory::Create() const {
    if (!_parentBlackboard) throw std::logic_error("BTFactory is not initialized");
    return HeroBehaviourTree::Make(*_parentBlackboard);
}

Ref<HeroBehaviourTree> BTFactory::Get() {
    if (_caches.empty()) return Create();
    const Ref tree = _caches.front();
    _caches.pop_front();
    return tree;
}

}  // namespace game
