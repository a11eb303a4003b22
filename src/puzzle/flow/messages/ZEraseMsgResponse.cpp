#include "puzzle/flow/messages/ZEraseMsgResponse.h"

#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/rules/BoardTerms.h"

namespace game {

ZEraseMsgResponse& ZEraseMsgResponse::Erase(ZEraseElement& element) {
    if (std::ranges::count(erases, &element, &Ref<ZEraseElement>::Get) == 0) erases.push_back(&element);
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::Gen(ZCoordinate cell, ZElementName name, float delay, CanGenerate condition,
                                          GenElement animation, Made callback) {
    if (std::ranges::none_of(gens, [&](const GenData& gen) { return gen.co == cell && gen.name == name; })) {
        gens.push_back({cell, name, delay, std::move(condition), std::move(animation), std::move(callback)});
    }
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::GenElements(std::span<const ZCoordinate> cells, ZElementName name, float delay) {
    for (ZCoordinate cell : cells) Gen(cell, name, delay);
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::Modify(ZEraseElement& element, ZElementName name, float delay,
                                             ModifyElement animation, Made callback) {
    if (!ContainModifyData(element, name)) {
        modifes.push_back({&element, name, delay, std::move(animation), std::move(callback)});
    }
    return *this;
}

bool ZEraseMsgResponse::ContainModifyData(const ZEraseElement& element, ZElementName name) const {
    return std::ranges::any_of(
        modifes, [&](const ModifyData& modify) { return modify.element == &element && modify.toName == name; });
}

std::vector<ZCoordinate> ZEraseMsgResponse::GetUnstableCoodinats() const {
    std::vector<ZCoordinate> cells;
    for (const GenData& gen : gens) AddCellOnce(cells, gen.co);
    for (const ModifyData& modify : modifes) {
        if (modify.element) AddCellOnce(cells, modify.element->coordinate());
    }
    return cells;
}

ZEraseMsgResponse& ZEraseMsgResponse::BlockCell(ZCoordinate cell, int segments) {
    blockCells.push_back({cell, segments});
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::HoldElement(ZCoordinate cell, int segments) {
    return Pattern(ZPatternHelper::HoldElementMsg(cell, segments));
}

ZEraseMsgResponse& ZEraseMsgResponse::RocketTarget(ZCoordinate cell, int segments) {
    rocketTarget.push_back({cell, segments});
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::Pattern(std::optional<ZEraseMsg> message) {
    if (message) patterns.push_back(std::move(*message));
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::Pattern(ZEraseMsgs messages) {
    patterns.insert(patterns.end(), std::move_iterator(messages.begin()), std::move_iterator(messages.end()));
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::Pattern(ZEraseMsgs messages, Condition isWanted) {
    if (isWanted) std::erase_if(messages, std::not_fn(isWanted));
    return Pattern(std::move(messages));
}

ZEraseMsgResponse& ZEraseMsgResponse::IgnoreNextGroupIdBegin() {
    _ignoring = patterns.size();
    for (ZEraseMsg& message : patterns) message.ignore_begin = ZPatternHelper::GetCurrentId();
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::IgnoreNextGroupIdEnd() {
    for (size_t i = 0; i < std::min(_ignoring, patterns.size()); ++i) {
        patterns[i].ignore_end = ZPatternHelper::GetCurrentId();
    }
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::Animate(EraseAnim anim) {
    if (anim) anims.push_back(std::move(anim));
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::Animate(EraseAnims more) {
    for (EraseAnim& anim : more) Animate(std::move(anim));
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::Target(ZElementName name) {
    targets.push_back(name);
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::GenSpecial() {
    ++genSpecial;
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::SwapBack() {
    swapType = SwapType::INVAILD;
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::SwapReversible() {
    swapType = SwapType::REVERSIBLE;
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::SwapIrreversible() {
    swapType = SwapType::IRREVERSIBLE;
    return *this;
}

ZEraseMsgResponse& ZEraseMsgResponse::SpecialSwap() {
    isSpecialSwap = true;
    return *this;
}

}  // namespace game
