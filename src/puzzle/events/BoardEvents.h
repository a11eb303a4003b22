/*
 * Gives each board message a type of its own, so that a listener picks what it hears by type and
 * reads typed fields. Events without fields are bare signals. Those with fields are filled through
 * Create, which takes the values in the order of its Sets list, not always that of the
 * declaration; EraseSetActionAllowed has a static function instead. A field must be declared above
 * Create, because the Sets list names it inside the class.
 */
#pragma once

#include "foundation/events/ZGameEvent.h"
#include "puzzle/core/board/ZCoordinate.h"
#include "puzzle/events/Carried.h"

// The player's moves, the waits of the board's flow, pieces that go off, and the displays of targets.
namespace game::GameEvents {

struct InvalidAction : ZGameEventBase<InvalidAction> {};
struct EraseWaitForInput : ZGameEventBase<EraseWaitForInput> {};
struct GameMatchWaitForInput : ZGameEventBase<GameMatchWaitForInput> {};
struct SwapFinish : ZGameEventBase<SwapFinish> {};
struct DoubleTapFinish : ZGameEventBase<DoubleTapFinish> {};
struct GameMatchAnimDone : ZGameEventBase<GameMatchAnimDone> {};
struct ElementFallEnd : ZGameEventBase<ElementFallEnd> {};
struct MainAnimHintPlay : ZGameEventBase<MainAnimHintPlay> {};
struct EraseAddFestivalCurrency : ZGameEventBase<EraseAddFestivalCurrency> {};
struct EraseHideFestivalCurrency : ZGameEventBase<EraseHideFestivalCurrency> {};

struct EraseAction : ZGameEventBase<EraseAction> {
    ZEraseActionType eventType{};
    ZCoordinate coordinate;
    ZDirection direction{};
    static constexpr Sets<&EraseAction::eventType, &EraseAction::coordinate, &EraseAction::direction> Create{};
};

struct EraseSetActionAllowed : ZGameEventBase<EraseSetActionAllowed> {
    // The OR of the ZEraseActionType values that were listed; 0 when none was.
    uint32_t mask = 0;
    using ZGameEventBase::Create;
    // Declaring this overload hides the base's Create(), which the body needs to make the event,
    // so the using line above must stay.
    static Ref<EraseSetActionAllowed> Create(const std::vector<ZEraseActionType>& kinds);
};

struct EraseIncreaseMove : ZGameEventBase<EraseIncreaseMove> {
    int move = 0;
    std::vector<std::string> booster;
    bool boosterBeside = false;
    static constexpr Sets<&EraseIncreaseMove::move, &EraseIncreaseMove::booster, &EraseIncreaseMove::boosterBeside>
        Create{};
};

struct EraseMagicExplore : ZGameEventBase<EraseMagicExplore> {
    Ref<ZEraseElement> element;
    static constexpr Sets<&EraseMagicExplore::element> Create{};
};

struct EnergyItemExplore : ZGameEventBase<EnergyItemExplore> {
    bool isBonusMode = false;
    ZCoordinate coordinate;
    static constexpr Sets<&EnergyItemExplore::isBonusMode, &EnergyItemExplore::coordinate> Create{};
};

struct EraseCoinExplore : ZGameEventBase<EraseCoinExplore> {
    Ref<ZEraseElement> element;
    static constexpr Sets<&EraseCoinExplore::element> Create{};
};

struct BonusModeAddCoin : ZGameEventBase<BonusModeAddCoin> {
    Ref<ZEraseElement> element;
    Ref<ZEraseFlow> zEraseFlow;
    static constexpr Sets<&BonusModeAddCoin::element, &BonusModeAddCoin::zEraseFlow> Create{};
};

struct EraseFestivalCurrency : ZGameEventBase<EraseFestivalCurrency> {
    Ref<ZEraseElement> element;
    static constexpr Sets<&EraseFestivalCurrency::element> Create{};
};

struct EraseSyncFestivalCurrency : ZGameEventBase<EraseSyncFestivalCurrency> {
    Ref<ZEraseElement> element;
    static constexpr Sets<&EraseSyncFestivalCurrency::element> Create{};
};

struct EraseIncreaseTargetDisplay : ZGameEventBase<EraseIncreaseTargetDisplay> {
    ZLvTarget target{};
    static constexpr Sets<&EraseIncreaseTargetDisplay::target> Create{};
};

// Same content as EraseIncreaseTargetDisplay, so only the type tells a listener which of the two
// has come.
struct EraseSyncTargetNeedDisplay : ZGameEventBase<EraseSyncTargetNeedDisplay> {
    ZLvTarget target{};
    static constexpr Sets<&EraseSyncTargetNeedDisplay::target> Create{};
};

struct AddCollectTarget : ZGameEventBase<AddCollectTarget> {
    int number = 0;
    static constexpr Sets<&AddCollectTarget::number> Create{};
};

struct CurtainEraseElement : ZGameEventBase<CurtainEraseElement> {
    // The field has the name of its type, so the type must be written game::ZElementName; inside
    // the struct the bare name means the field.
    game::ZElementName ZElementName{};
    // Empty unless set, and calling an empty std::function throws std::bad_function_call, so test
    // it first. Inside this struct the name hides the EraseAction event.
    std::function<void(ZEraseCurtainElement*)> EraseAction;
    static constexpr Sets<&CurtainEraseElement::ZElementName, &CurtainEraseElement::EraseAction> Create{};
};

struct CurtainRopeAnimEvent : ZGameEventBase<CurtainRopeAnimEvent> {
    float duration = 0;
    game::ZElementName ZElementName{};
    // The reverse of the declaration order: Create(name, 0.5f) sets ZElementName to name and
    // duration to 0.5.
    static constexpr Sets<&CurtainRopeAnimEvent::ZElementName, &CurtainRopeAnimEvent::duration> Create{};
};

}  // namespace game::GameEvents
