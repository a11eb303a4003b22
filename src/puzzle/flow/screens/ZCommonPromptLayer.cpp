#include "puzzle/flow/screens/ZCommonPromptLayer.h"

#include "engine/core/Log.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTween.h"
#include "foundation/events/CallIfSet.h"
#include "puzzle/events/PromptEvents.h"
#include "puzzle/flow/screens/ScreenParts.h"
#include "puzzle/flow/screens/ZLocalizeLabel.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"

#include <fmt/format.h>

namespace game {
namespace {

constexpr char tipTween[] = "ShowTip";

}  // namespace

void ZCommonPromptLayer::OnCreated() {
    using namespace GameEvents;
    ShowPart(tip, false);
    for (const ZFlyResIcon* icon : {flyCoin, flyGem, flyItem, flyBeauty, flyTicket, flyHolidayCurrency})
        ShowPart(icon, false);
    if (tip) _tipHeight = tip->LocalPosition().y;

    Hear<PromptShowTip>(*this, [this](auto& request) {
        engine::Tween::KillId(tipTween, true);
        ShowTip(request.text);
    });
    Hear<CloseTip>(*this, [this](auto&) {
        engine::Tween::KillId(tipTween);
        ShowPart(tip, false);
    });
    GetEventComp().DefineProperty<ScreenFadeState>(
        [self = Weak(this)] { return ScreenFadeState::Create(self && self->_hasScreenFade); });
}

void ZCommonPromptLayer::ShowText(PromptUnit promptUnit) {
    ZLocalizeLabel::SetText(*promptLabel, promptUnit.text);
    ShowPart(promptLabel, true);
    Transform& text = *promptLabel->transform;
    text.SetLocalScale(Vector3::One() * 0.5f);
    text.SetLocalRotation({});
    engine::Sequence::Make()
        ->Append(engine::TransformTween::Scale(text, Vector3::One() * 1.2f, 0.3f))
        ->Append(engine::TransformTween::Scale(text, Vector3::One(), 0.1f))
        ->AppendInterval(1.6f)
        ->Target(this)
        ->OnComplete([label = promptLabel, promptUnit] {
            ShowPart(label, false);
            CallIfSet(promptUnit.callback, promptUnit.text);
        });
}

void ZCommonPromptLayer::ShowTip(std::string text) {
    engine::Log::Info(fmt::format("ShowTip({})", text));
    ZPredefinedAnim::PlayAudio("ui_tips");
    promptTipLabel->text = std::move(text);
    tip->SetLocalRotation({});
    tip->SetLocalScale(Vector3::One());
    tip->SetLocalPosition({0, _tipHeight, 0});
    ShowPart(tip, true);
    engine::Sequence::Make()
        ->AppendCall([this] { PlayAnimation("form_tips_open"); })
        ->AppendInterval(1.5f)
        ->AppendCall([this] { PlayAnimation("form_tips_close"); })
        ->AppendInterval(1)
        ->Id(tipTween)
        ->Target(this)
        ->OnComplete([banner = tip] { ShowPart(banner, false); });
}

}  // namespace game
