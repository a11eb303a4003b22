#include "puzzle/flow/level/ZEraseMapController.h"

#include "engine/core/Log.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/events/ZEventManager.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/events/AudioEvents.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/events/BoosterEvents.h"
#include "puzzle/events/DialogEvents.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/events/PromptEvents.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/view/anim/IGameDisplay.h"
#include "puzzle/view/anim/ZAnimationPlayer.h"

namespace game {
namespace {

constexpr float hintAfterSeconds = 5;

// The praise for the longest chain that this one has reached.
const M3PraiseRow* PraiseFor(int rounds) {
    const M3PraiseRow* best = nullptr;
    for (const Ref<M3PraiseRow>& row : ZTableManager::Instance().GetM3Praise().entries()) {
        if (row->MatchRound <= rounds && row->MatchRound > (best ? best->MatchRound : 0)) best = row.Get();
    }
    return best;
}

}  // namespace

void ZEraseMapController::Start() {
    Init();
    if (!_isReleased) StartGame();
}

void ZEraseMapController::Init() {
    if (const auto onMoveChanged = ZEraseManager::Instance().OnMoveChangedAction) {
        _moveChanged = _eraseRuntime->MoveChangeEvent.Add(onMoveChanged);
    }
    std::vector<Ref<ZEraseMap>> pages;
    for (const Ref<ZEraseMapData>& page : _eraseRuntime->mapDatas) {
        const bool isMainPage = &page == &_eraseRuntime->mapDatas.back();
        pages.push_back(MakeRef<ZEraseMap>(*page, _eraseRuntime->extraMapData, isMainPage));
    }
    _eraseMaps = std::move(pages);
    _currentPage = 0;
    _noOperationTime = 0;

    _screen->Open(*this);
    _eraseFlow = MakeRef<ZEraseFlow>(*_eraseRuntime, _screen->animations(), _screen->player(), this);
    _eraseFlow->isEditor = isEditor;
    SetMapGridMask();
}

ZEraseFlow& ZEraseMapController::eraseFlow() const {
    if (!_eraseFlow) throw std::logic_error("The level has not been built");
    return *_eraseFlow;
}

void ZEraseMapController::StartGame() {
    LevelContext::Instance().Enter(eraseMap()->context());
    eraseFlow().prefinedAnim().SetCurrentMap(*eraseMap());
    _state = State::INIT;
    _eraseRuntime->Start();
    _screen->ShowPage(
        WhileAlive([](ZEraseMapController& level, std::string_view dialog) { level.OnPageShown(dialog); }));
}

void ZEraseMapController::OnPageShown(std::string_view dialog) {
    using namespace GameEvents;
    ZEventManager& bus = ZEventManager::Instance();
    _eraseFlow->Start(*eraseMap(), _eraseRuntime->isInMainPage());
    if (_eraseRuntime->isInMainPage()) {
        const std::vector<std::string> boosters = _eraseRuntime->usedItems;
        _eraseFlow->ReplaceBoosterItems(true, boosters, false);
        for (const std::string& id : boosters) bus.Send(UseBoosterItemDone::Create(true, id));
    }
    bus.Send(GameTargetDisplayDialogClosed::Create());
    if (!dialog.empty()) {
        bus.Send(ZUIEvents::DialogPush::Create(std::string(dialog), {}));
        bus.Send(ZUIEvents::DialogPushFinish::Create(std::string(dialog)));
    }
    if (_eraseRuntime->gameMode == ZGameMode::NORMAL) {
        bus.Send(GameLevelPageStarted::Create(fmt::format("{}_{}", _eraseRuntime->levelId, _currentPage)));
    }
}

void ZEraseMapController::NextPage() {
    const Ref<ZEraseMapController> self = this;
    _eraseRuntime->NextPage();
    _currentPage = _eraseRuntime->currentPage();
    ZEventManager::Instance().Send(GameEvents::EraseGamePageChanged::Create(_eraseRuntime));
    if (!_isReleased) _screen->SlideToPage(WhileAlive([](ZEraseMapController& level) { level.StartGame(); }));
}

void ZEraseMapController::DisplayLevelTarget(std::function<void()> callback) {
    const auto goOn = [callback] { CallIfSet(callback); };
    ShowOpeningAnimation ? _screen->ShowTargets(goOn) : goOn();
}

void ZEraseMapController::Restart(std::vector<std::string> boosters, bool boosterBeside) {
    _state = State::INIT;
    _eraseRuntime->Restart();
    // Moves may be given while a hammer swings. A new start would drop its blow, and leave the cell held for good.
    if (!eraseFlow().timeline().IsBusy()) eraseFlow().Start(*eraseMap(), _eraseRuntime->isInMainPage());
    eraseFlow().ReplaceBoosterItems(false, std::move(boosters), boosterBeside);
}

void ZEraseMapController::CompleteFacts(engine::TypeInfo::Facts& facts) {
    static auto& methods = *new std::vector(facts.methods.begin(), facts.methods.end());
    std::ranges::find(methods, "ReleasePlay", &engine::MethodInfo::name)->name = "Release";
    facts.methods = methods;
}

void ZEraseMapController::ReleasePlay() {
    if (std::exchange(_isReleased, true) || _eraseMaps.empty()) return;
    if (_eraseFlow) _eraseFlow->timeline().StopTimeline();
    _screen->Close();
}

void ZEraseMapController::FixedUpdate() {
    if (_isReleased || !_eraseFlow) return;
    const Ref<ZEraseMapController> self = this;
    if (_state != State::ENDED && !_isSkipping) _eraseFlow->timeline().Tick();
    _screen->AfterStep();
}

bool ZEraseMapController::IsIdle() const {
    const ZAnimationPlayer* player = _screen->player();
    return (_state == State::INIT || _state == State::RUNNING) && !_isReleased && !_screen->isMoving() &&
           !(player && player->isRunning());
}

void ZEraseMapController::Update(float seconds) {
    if (_state == State::ENDED || _isSkipping || _isReleased || !_eraseFlow || !eraseMap()->IsUsePrompt()) return;
    const Ref<ZEraseMapController> self = this;
    if (_eraseRuntime->mode() == ZMapMode::TIME && _state == State::RUNNING) _eraseFlow->DecreaseTime(seconds);
    if (!IsIdle()) return;
    if (isWaitingForInput()) _noOperationTime += seconds;
    if (_boosterButtonPressed || _noOperationTime <= hintAfterSeconds) return;
    _noOperationTime = 0;
    HintErase();
}

void ZEraseMapController::HintErase() {
    const std::optional<HintMove> hint = eraseMap()->GetHintMove();
    if (!hint) return;
    const size_t cells = hint->cos.size();
    const auto show = cells == 2   ? &ZPredefinedAnim::HintSpecial
                      : cells == 3 ? &ZPredefinedAnim::HintNormal
                                   : &ZPredefinedAnim::HintMerge;
    _eraseFlow->Play((_screen->animations().*show)(hint->cos, hint->from, hint->to));
}

void ZEraseMapController::WaitForInput() {
    ZEventManager& bus = ZEventManager::Instance();
    if (const M3PraiseRow* praise = PraiseFor(eraseFlow().autoEraseRound())) {
        const std::string word = praise->AniRes;
        bus.Send(GameEvents::PromptShowImage::Create(word, {}));
        bus.Send(GameEvents::PlaySound::Create("word_" + word, 1, {}, false));
    }
    bus.Send(GameEvents::EraseWaitForInput::Create());
}

bool ZEraseMapController::canOperate() const {
    const int segments = eraseFlow().timeline().AllSegmentCount();
    if (!eraseFlow().operatableWhileSegmentsNotEmpty() && segments >= 2) {
        engine::Log::Warning(fmt::format("Operation check {}", segments));
        return false;
    }
    // The flow is on the page before until the new one has come in.
    const bool runsOnThisPage = eraseFlow().isRunning() && &eraseFlow().eraseMap() == eraseMap();
    return runsOnThisPage && !_isReleased && !_screen->isMoving() && !_eraseRuntime->IsLevelEnded() &&
           !_eraseRuntime->goal->IsTargetFinished();
}

bool ZEraseMapController::DragElement(ZCoordinate cell, ZDirection direction) {
    if (!ZEraseManager::Instance().GuideCanSwap(cell, cell + direction)) return false;
    HideTapEffect();
    return canOperate() && !_boosterButtonPressed && Swap(cell, cell + direction);
}

bool ZEraseMapController::DoubleTapElement(ZCoordinate cell) {
    if (!ZEraseManager::Instance().GuideCanTap(cell)) return false;
    HideTapEffect();
    return canOperate() && !_boosterButtonPressed && DoubleTap(cell);
}

bool ZEraseMapController::SingleTapElement(ZCoordinate cell) {
    if (canOperate() && !_boosterButtonPressed && isWaitingForInput()) return SingleTap(cell);
    HideTapEffect();
    return false;
}

bool ZEraseMapController::Swap(ZCoordinate a, ZCoordinate b) {
    if (!eraseFlow().Swap(a, b)) return false;
    const auto succeeded = SwapSucceed;
    OnOperate();
    if (succeeded) succeeded(a, b);
    return true;
}

bool ZEraseMapController::DoubleTap(ZCoordinate cell) {
    return eraseFlow().isRunning() && AcceptTap(eraseFlow().DoubleTap(cell), cell);
}

bool ZEraseMapController::SingleTap(ZCoordinate cell) {
    if (eraseFlow().isRunning()) return AcceptTap(eraseFlow().SingleTap(cell), cell);
    HideTapEffect();
    return false;
}

bool ZEraseMapController::AcceptTap(bool accepted, ZCoordinate cell) {
    if (!accepted) return false;
    const Ref<ZEraseMapController> self = this;
    if (const auto succeeded = SingleTapSucceed) succeeded(cell);
    OnOperate();
    return true;
}

void ZEraseMapController::OnOperate() {
    _noOperationTime = 0;
    HideHintEffect();
    if (_state == State::INIT) _state = State::RUNNING;
    ZEventManager::Instance().Send(GameEvents::EraseLevelOperated::Create());
}

bool ZEraseMapController::CanUserBooster() const {
    const ZAnimationPlayer* player = _screen->player();
    return canOperate() && !(player && player->isRunning()) && isWaitingForInput() &&
           eraseFlow().timeline().AllSegmentCount() < 2;
}

void ZEraseMapController::OnBooster(std::string id, int itemIndex) {
    HideTapEffect();
    HideHintEffect();
    _boosterId = std::move(id);
    _itemIndex = itemIndex;
    _boosterButtonPressed = true;
}

void ZEraseMapController::OnEndBooster() {
    HideTapEffect();
    _boosterId.clear();
    _itemIndex = 0;
    _boosterButtonPressed = false;
}

bool ZEraseMapController::BoosterTapElement(ZCoordinate cell) {
    if (!canOperate() || !std::exchange(_boosterButtonPressed, false)) return false;
    const Ref<ZEraseMapController> self = this;
    if (!UseBooster(cell)) return false;
    OnOperate();
    return true;
}

bool ZEraseMapController::UseBooster(ZCoordinate cell) {
    const bool isLine = _boosterId == ZEraseDefine::BOOSTER_IN_LINE_ERASE;
    if (_boosterId == ZEraseDefine::BOOSTER_IN_ONE_ERASE) return _eraseFlow->Spade(cell);
    if (_boosterId == ZEraseDefine::BOOSTER_IN_BOMB_SET) return _eraseFlow->BoomSet(cell);
    if (_boosterId == ZEraseDefine::BOOSTER_IN_SHUFFLE) return _eraseFlow->Shuffle();
    if (_boosterId == ZEraseDefine::BOOSTER_IN_LINE_ERASE_H || (isLine && _itemIndex == 0))
        return _eraseFlow->LineEraseH(cell);
    return (_boosterId == ZEraseDefine::BOOSTER_IN_LINE_ERASE_V || isLine) && _eraseFlow->LineEraseV(cell);
}

void ZEraseMapController::Pause(bool disableInput) {
    if (disableInput) _screen->SetInputEnabled(false);
    if (_state == State::PAUSED || _state == State::BONUS_TIME) return;
    _stateBeforePause = std::exchange(_state, State::PAUSED);
    HideHintEffect();
}

void ZEraseMapController::Resume() {
    _screen->SetInputEnabled(true);
    if (_state == State::PAUSED) _state = _stateBeforePause;
}

void ZEraseMapController::HideTapEffect() {
    eraseFlow().lastTapCoordinate = ZCoordinate::invalid;
    _screen->animations().HideTapEffect();
}

void ZEraseMapController::SetMapGridMask() {
    const ZEraseManager& manager = ZEraseManager::Instance();
    for (const Ref<ZEraseMap>& page : _eraseMaps) {
        for (const ZEraseCell* cell : page->Cells()) {
            for (auto layer = uint32_t(ZElementLayer::FLAP); layer < uint32_t(ZElementLayer::COUNT); ++layer) {
                ZEraseElement* piece = cell->Get(ZElementLayer(layer));
                if (piece) piece->SetMask(manager.IsGuidElement(piece->coordinate()));
            }
        }
    }
}

Vector3 ZEraseMapController::FestivalCurrencyPosition() const {
    return _screen->display() ? _screen->display()->GetFestivalCurrencyPosition() : Vector3();
}

bool ZEraseMapController::IsTargetDisplayFinished(ZLvTarget target) const {
    const ZLevelTargetData* entry = _eraseRuntime->goal->FindTarget(target);
    return target != ZLvTarget::COIN && (!entry || entry->isFinished());
}

}  // namespace game
