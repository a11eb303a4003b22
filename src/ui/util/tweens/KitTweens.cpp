/*
 * Writes animated values into widgets: the alpha of a WidgetRect or the value of a progress bar.
 * Fading tweens share a static leader and lists by group; being enabled puts a tween on its list,
 * settles the leader and copies its phase and alpha.
 */
#include "ui/util/tweens/KitTweens.h"

namespace game {
namespace {

bool IsFading(const SyncTweenAlpha* tween) {
    return tween && tween->ActiveAndEnabled();
}

}  // namespace

SyncTweenAlpha* SyncTweenAlpha::GetLeader(int group) {
    // An enabled leader is returned whatever group asks. Otherwise the last enabled member of the
    // group takes over, and with none the old value comes back, perhaps null or idle, so callers
    // test it.
    if (IsFading(_leader)) return _leader;
    for (SyncTweenAlpha* member : _groups[group]) {
        if (IsFading(member)) _leader = member;
    }
    return _leader;
}

void SyncTweenAlpha::OnEnabled() {
    // It has stood still meanwhile, so it follows whoever has gone on, even if it was the leader.
    std::erase_if(_groups[syncGroup], [this](const SyncTweenAlpha* member) { return !member || member == this; });
    // Stepping down first keeps GetLeader from handing this tween back to itself while another
    // could lead.
    if (_leader == this) _leader = nullptr;
    if (!IsFading(GetLeader(syncGroup))) _leader = this;
    _groups[syncGroup].emplace_back(this);
    KeepStepWith(*_leader);
    set_value(_leader->value());
}

engine::WidgetRect* SyncTweenAlpha::Faded() const {
    if (!_faded) _faded = sceneObject->FirstBelow<engine::WidgetRect>(true);
    return _faded;
}

float SyncTweenAlpha::value() const {
    return Faded() ? Faded()->alpha : 1;
}

void SyncTweenAlpha::set_value(float newAlpha) {
    if (Faded()) Faded()->alpha = newAlpha;
}

float TweenProgress::value() const {
    const auto* bar = sceneObject->Get<engine::ProgressBar>();
    return bar ? bar->GetValue() : 0;
}

void TweenProgress::set_value(float newValue) {
    auto* bar = sceneObject->Get<engine::ProgressBar>();
    if (!bar) return;
    bar->SetValue(newValue);
    if (bar->foreground) bar->foreground->UpdateAnchors();
    bar->ForceUpdate();
}

}  // namespace game
