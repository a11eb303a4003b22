#include "engine/core/types/TypeOf.h"
#include "engine/script/Domain.h"
#include "engine/timeline/Director.h"
#include "map/units/tutorial/GuideComponents.h"
#include "scripting/adapters/MapAdapters.h"

namespace game {
namespace {

// clang-format off
class IProxyListenerAdapter : public Adaptor<GuideClickComponent::IProxyListener> {
    bool hasClickHandler() const override { return Implement<bool>(Own("hasClickHandler")); }
    void ExecuteClick(SceneObject* go) override { Implement("ExecuteClick", go); }
    void SetInteractive(bool open) override { Implement("SetInteractive", open); }
    void SkipClick() override { Implement(Own("SkipClick")); }
};

class PlayableAdapter : public Adaptor<engine::Playable> {
    void OnGraphCreated() override { Implement("OnGraphCreated"); }
    void OnPlay() override { Implement("OnPlay"); }
    void OnFrame(float delta, std::span<const float> weights) override { Implement("OnFrame", delta, weights); }
    void OnPause(bool stillPlaying) override { Implement("OnPause", stillPlaying); }
    void OnGraphDestroyed() override { Implement("OnGraphDestroyed"); }
};

class ClipAssetAdapter : public Adaptor<engine::ClipAsset> {
    Ref<engine::Playable> CreateBehaviour(engine::Director& director) override {
        return Implement<Ref<engine::Playable>>("CreateBehaviour", director);
    }
};

class TrackAdapter : public Adaptor<engine::Track> {
    Ref<engine::Playable> CreateMixer(engine::Director& director, int inputs) override {
        return Implement<Ref<engine::Playable>>("CreateMixer", director, inputs);
    }
};
// clang-format on

}  // namespace

void AddStoryAdapters(engine::Domain& domain) {
    domain.AddBase<GuideClickComponent::IProxyListener, IProxyListenerAdapter>();
    domain.AddBase<engine::Playable, PlayableAdapter>();
    domain.AddBase<engine::ClipAsset, ClipAssetAdapter>();
    domain.AddBase<engine::Track, TrackAdapter>();

    domain.AddCallback<bool()>("GuideClickComponent.RepeatClickDelegate");
}

}  // namespace game
