#include "puzzle/flow/screens/dialogs/ZM3GameSuccessDialog.h"

#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "engine/tween/Sequence.h"
#include "engine/widgets/WidgetListener.h"
#include "foundation/components/BehaviourExt.h"
#include "foundation/events/CallIfSet.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/level/PuzzleMiniBattleInitData.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/flow/screens/ScreenParts.h"
#include "puzzle/flow/screens/ZUIManager.h"
#include "puzzle/view/board/ZEraseMapBoard.h"
#include "puzzle/view/effects/ZEraseTweenExtension.h"

namespace game {
namespace {

constexpr float lastCoinsSeconds = 0.8f;

// Above the middle of the way, and at least in the screen's upper quarter.
Vector3 TopOfArc(Vector3 start, Vector3 end) {
    const engine::Camera& camera = ZEraseInputBoard::BoardCamera();
    Vector3 pixel = camera.ToScreen((start + end) / 2);
    const float lowest = 0.75f * float(engine::screen.height);
    pixel.y = pixel.y < lowest ? lowest : pixel.y + 20;
    return camera.ToWorld(pixel);
}

}  // namespace

void ZM3GameSuccessDialog::OnCreated() {
    ShowPart(flyIcon, false);
}

void ZM3GameSuccessDialog::OnEnabled() {
    if (!TapContinue) return;
    _tapped = engine::WidgetListener::Get(TapContinue)->onClick.Add([this](SceneObject*) { OnTapContinue(); });
}

void ZM3GameSuccessDialog::OnStarted() {
    using namespace GameEvents;
    Hear<EraseIncreaseTargetDisplay>(*this, [this](auto& event) {
        if (event.target == ZLvTarget::COIN) SyncCoin();
    });
    Hear<EraseMagicExplore>(*this, [this](auto& event) {
        const int coins = event.element ? ZEraseDefine::MagicToCoin(event.element->name()) : 0;
        if (coins > 0) Earn(coins, event.element->coordinate());
    });
    Hear<EnergyItemExplore>(*this, [this](auto& event) {
        if (event.isBonusMode) Earn(ZEraseDefine::EnergyToCoin(), event.coordinate);
    });
    Hear<EraseCoinExplore>(*this, [this](auto& event) {
        if (event.element) Earn(0, event.element->coordinate());
    });
    Hear<EraseSyncFestivalCurrency>(*this, [this](auto& event) {
        if (!_mapController || !event.element) return SyncFestivalCurrency();
        FlyFestivalCurrencyAndSync(flyFestivalCurrencyIcon, PositionOf(event.element->coordinate()), 0);
    });
}

void ZM3GameSuccessDialog::Init(ZEraseMapController& level, Action goOn) {
    const bool isFestive = level.eraseRuntime().hasFestivalActivity();
    _mapController = &level;
    _initAnimFinished = !isFestive;
    isFestive ? void(StartRoutine(HandFestivalOver(std::move(goOn)))) : After(0, std::move(goOn));

    if (IsMultiplied()) {
        PlayAnimation("game_success_open_big");
        ZPredefinedAnim::PlayAudio("m_coin_pass_1");
    } else {
        isFestive ? ZPredefinedAnim::PlayAudio("ui_festival_car_success") : PlaySound("m_pass");
    }
    SyncCoin();
    const PuzzleMiniBattleInitData* game = ZEraseManager::startData();
    _canSkip = game && game->BattleType == PuzzleMiniBattleType::MiniTower;
}

bool ZM3GameSuccessDialog::IsMultiplied() const {
    return _mapController && _mapController->eraseRuntime().goal->IsCoinGoal() &&
           _mapController->eraseRuntime().glodMultiply > 1;
}

// Counting

void ZM3GameSuccessDialog::SyncCoin() {
    _totalCoin = _exploreCoin;
    if (_mapController) {
        for (const Ref<ZLevelTargetData>& goal : _mapController->eraseRuntime().goal->targets()) {
            if (goal->target != ZLvTarget::COIN) continue;
            _totalCoin += int64_t(goal->current) * ZTableManager::Instance().Config().M3CoinLevelCoinValue;
        }
    }
    SetPartNumber(coinLabel, _totalCoin);
}

void ZM3GameSuccessDialog::SyncFestivalCurrency() {
    SetPartNumber(festivalCurrencyLabel, int64_t(_baseFestivalCurrency) + ++_exploreFestivalCurrency);
}

void ZM3GameSuccessDialog::Earn(int coins, ZCoordinate cell) {
    AddWrapping(_exploreCoin, coins);
    _mapController ? FlyCoinAndSync(cell) : SyncCoin();
}

Vector3 ZM3GameSuccessDialog::PositionOf(ZCoordinate cell) const {
    const ZEraseMapBoard* board = _mapController->eraseMapBoard();
    return board ? board->Coordinate2WordPos(cell) : transform->Position();
}

void ZM3GameSuccessDialog::FlyCoinAndSync(ZCoordinate cell) {
    if (_skipTapped) return;
    const Vector3 counter = coinObj->transform->Position();
    if (collectCoinEffect) collectCoinEffect->transform->SetPosition(counter);
    Fly(*flyIcon, PositionOf(cell), counter, 0, [this] {
        SyncCoin();
        Burst(collectCoinEffect);
        ZPredefinedAnim::PlayAudio("ui_coin");
    });
}

void ZM3GameSuccessDialog::FlyFestivalCurrencyAndSync(SceneObject* icon, Vector3 start, float destroyDelay) {
    if (_skipTapped) return;
    if (!icon || !flyCurrencyTrans) return SyncFestivalCurrency();
    Fly(*icon, start, flyCurrencyTrans->Position(), destroyDelay, [this] {
        SyncFestivalCurrency();
        Burst(collectFestivalCurrencyEffect);
        ZPredefinedAnim::PlayAudio("m_collect_candy");
    });
}

void ZM3GameSuccessDialog::Fly(const SceneObject& icon, Vector3 start, Vector3 end, float stays, Action arrived) {
    const Weak<SceneObject> copy = engine::World::Copy(icon, icon.transform->Parent());
    copy->SetActive(true);
    copy->transform->SetPosition(start);
    _flyingIcons.push_back(copy);
    ZEraseTweenExtension::DoBezier(*copy->transform, TopOfArc(start, end), end, 1, engine::Space::World)
        ->OnComplete([self = Weak(this), copy, stays, arrived] {
            engine::World::Destroy(copy, stays);
            if (!self) return;
            std::erase(self->_flyingIcons, copy);
            arrived();
        });
}

engine::Routine ZM3GameSuccessDialog::HandFestivalOver(Action goOn) {
    co_await engine::Seconds(4);
    if (!_mapController) co_return;
    _baseFestivalCurrency = _mapController->eraseRuntime().festivalCurrencyCount;
    FlyFestivalCurrencyAndSync(baseFlyFestivalCurrencyIcon, _mapController->FestivalCurrencyPosition(), 0.5f);
    GetEventComp().Send(GameEvents::EraseHideFestivalCurrency::Create());
    co_await engine::Seconds(1);
    _initAnimFinished = true;
    CallIfSet(goOn);
}

// Closing

void ZM3GameSuccessDialog::Finish(Action callback) {
    _callback = std::move(callback);
    if (IsMultiplied()) return void(StartRoutine(MultiplyCoins()));
    if (_flyingIcons.empty()) return CloseAndCallback();
    BehaviourExt::Delay(*this, lastCoinsSeconds, [this] { CloseAndCallback(); });
}

engine::Routine ZM3GameSuccessDialog::MultiplyCoins() {
    const double factor = _mapController->eraseRuntime().glodMultiply;
    co_await engine::Seconds(lastCoinsSeconds);
    ZPredefinedAnim::PlayAudio("m_coin_pass_2");
    co_await engine::Seconds(1);

    const auto show = [this, start = double(_totalCoin), factor](float share) {
        SetPartText(coinLabel, fmt::format("{:.0f}", std::trunc(start + start * (factor - 1) * share)));
    };
    engine::Sequence::Make()
        ->Append(engine::Tween::FromTo(0.0f, 1.0f, 1, show)->Ease(engine::EaseKind::InSine))
        ->AppendCall([show] { show(1); })
        ->AppendInterval(0.5f)
        ->AppendCall([this] { CloseAndCallback(); })
        ->Target(this);
}

void ZM3GameSuccessDialog::CloseAndCallback() {
    const Ref<ZM3GameSuccessDialog> self = this;
    CallIfSet(std::exchange(_callback, {}));
    if (dialogManager) dialogManager->PopDialog(this);
}

void ZM3GameSuccessDialog::CloseWithSkip(Action callback) {
    closeAnimName = "game_success_close_1";
    const auto once = [pending = std::make_shared<Action>(std::move(callback))] {
        CallIfSet(std::exchange(*pending, {}));
    };
    After(0.9f, once);
    if (dialogManager) dialogManager->PopDialog(this, once);
}

void ZM3GameSuccessDialog::OnTapContinue() {
    if (!_canSkip || !_initAnimFinished || _skipTapped || !_mapController || !_mapController->IsInBonusTime()) return;
    _skipTapped = true;
    for (const Weak<SceneObject>& icon : std::exchange(_flyingIcons, {})) engine::World::DestroyNow(icon);
    _mapController->SkipBonusMode(ZEraseManager::Instance(), false, false);
}

}  // namespace game
