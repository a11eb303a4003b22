#include "puzzle/view/elements/ZEraseLoggersElementView.h"

#include "engine/tween/TransformTween.h"
#include "puzzle/core/elements/SpecialElements.h"

namespace game {

void ZEraseLoggersElementView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    const ZEraseLoggersElement& loggers = As<ZEraseLoggersElement>();
    if (objectLayer) objectLayer->sortingOrder = GroupOrder();
    if (loggersContent) loggersContent->SetAngles(GetLoggerDirection(loggers.direction));
    if (!loggersTimber) return;
    const Vector3 at = loggersTimber->LocalPosition();
    loggersTimber->SetLocalPosition({at.x, float(loggers.plaidNumber) * ZEraseDefine::CELL_SIZE, at.z});
    FitTrunk();
}

void ZEraseLoggersElementView::Reset() {
    ZEraseElementView::Reset();
    engine::Tween::KillTarget(loggersTimber);
}

Vector3 ZEraseLoggersElementView::GetLoggerDirection(int direction) {
    return {0, 0, direction == 1 ? -180.0f : direction == 2 ? 90.0f : direction == 3 ? -90.0f : 0.0f};
}

void ZEraseLoggersElementView::ShortenLoggers(int plaidNumber) {
    ChangeTimberLength(plaidNumber);
    PlayBlockEffect();
}

void ZEraseLoggersElementView::ChangeTimberLength(int cells) {
    if (!loggersTimber) return;
    engine::TransformTween::MoveLocalAxis(*loggersTimber, engine::Axis::Y, float(cells) * ZEraseDefine::CELL_SIZE, 0.2f)
        ->Ease(engine::EaseKind::OutSine)
        ->OnUpdate([self = Weak<ZEraseLoggersElementView>(this)] {
            if (self) self->FitTrunk();
        });
}

void ZEraseLoggersElementView::FitTrunk() {
    if (trunk)
        trunk->SetSize({trunk->Size().x, loggersTimber->LocalPosition().y + trunk->transform->LocalPosition().y});
}

void ZEraseLoggersElementView::PlayBlockEffect() {
    if (loggerShakeAnim) loggerShakeAnim->Play("famuji_01");
}

}  // namespace game
