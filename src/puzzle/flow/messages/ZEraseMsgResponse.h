#pragma once

#include "puzzle/flow/messages/ZEraseMsg.h"
#include "puzzle/view/anim/IEraseAnim.h"

#include <optional>
#include <span>

namespace game {

class ZEraseMap;
class ZPredefinedAnim;

// All that one step of the rules wants to happen. Handlers add to it, and ZEraseFlow::PlayRsp applies it as a whole.
class ZEraseMsgResponse : public Object {
public:
    enum class SwapType {
        INVAILD,       // the swap goes back
        REVERSIBLE,    // it stays, and would do the same from the other side
        IRREVERSIBLE,  // it stays, centred on the piece that was moved
    };
    BOOST_DESCRIBE_NESTED_ENUM(SwapType, INVAILD, REVERSIBLE, IRREVERSIBLE)

    // The two animations take a builder as it is: &ZPredefinedAnim::ModifyBooster.
    using GenElement = std::function<EraseAnims(ZPredefinedAnim&, ZEraseElement& made, float delay)>;
    using ModifyElement =
        std::function<EraseAnims(ZPredefinedAnim&, ZEraseElement& old, ZEraseElement& made, float delay)>;
    using CanGenerate = std::function<bool(ZEraseMap&, ZCoordinate)>;
    using Made = std::function<void(ZEraseElement&)>;
    using Condition = std::function<bool(const ZEraseMsg&)>;

    struct GenData {
        ZCoordinate co;
        ZElementName name{};
        float animDelay = 0;
        CanGenerate canGenerate;
        GenElement generateAnim;
        Made callback;

        BOOST_DESCRIBE_CLASS(GenData, (), (co, name, animDelay), (), ())
    };
    struct ModifyData {
        Ref<ZEraseElement> element;
        ZElementName toName{};
        float animDelay = 0;
        ModifyElement onModify;
        Made callback;

        BOOST_DESCRIBE_CLASS(ModifyData, (), (element, toName, animDelay), (), ())
    };
    struct BlockCellData {
        ZCoordinate co;
        int segCount = 0;

        BOOST_DESCRIBE_CLASS(BlockCellData, (), (co, segCount), (), ())
    };
    using RocketTargetData = BlockCellData;

    // Pieces. Of two equal requests the first counts.
    ZEraseMsgResponse& Erase(ZEraseElement& element);
    ZEraseMsgResponse& Gen(ZCoordinate cell, ZElementName name, float delay = 0, CanGenerate condition = {},
                           GenElement animation = {}, Made callback = {});
    ZEraseMsgResponse& GenElements(std::span<const ZCoordinate> cells, ZElementName name, float delay);
    ZEraseMsgResponse& Modify(ZEraseElement& element, ZElementName name, float delay = 0, ModifyElement animation = {},
                              Made callback = {});
    bool ContainModifyData(const ZEraseElement& element, ZElementName name) const;
    std::vector<ZCoordinate> GetUnstableCoodinats() const;  // where it generates or modifies, each cell once

    // Cells, for a number of ticks.
    ZEraseMsgResponse& BlockCell(ZCoordinate cell, int segments);
    ZEraseMsgResponse& HoldElement(ZCoordinate cell, int segments);  // by the message "empty"
    ZEraseMsgResponse& RocketTarget(ZCoordinate cell, int segments);

    // Follow-up messages.
    ZEraseMsgResponse& Pattern(std::optional<ZEraseMsg> message);
    ZEraseMsgResponse& Pattern(ZEraseMsgs messages);
    ZEraseMsgResponse& Pattern(ZEraseMsgs messages, Condition isWanted);

    // The specials that the messages added so far will make are to ignore the groups that begin between the two calls.
    ZEraseMsgResponse& IgnoreNextGroupIdBegin();
    ZEraseMsgResponse& IgnoreNextGroupIdEnd();

    ZEraseMsgResponse& Animate(EraseAnim anim);
    ZEraseMsgResponse& Animate(EraseAnims anims);

    // Counts.
    ZEraseMsgResponse& Target(ZElementName name);  // one for the goal
    ZEraseMsgResponse& GenSpecial();
    ZEraseMsgResponse& AddScore(std::string_view /*key*/) { return *this; }  // no key is worth anything

    // The outcome of a swap.
    ZEraseMsgResponse& SwapBack();
    ZEraseMsgResponse& SwapReversible();
    ZEraseMsgResponse& SwapIrreversible();
    ZEraseMsgResponse& SpecialSwap();

    void Reuse() { *this = {}; }

    EraseAnims anims;
    ZEraseMsgs patterns;
    std::vector<Ref<ZEraseElement>> erases;
    std::vector<ModifyData> modifes;
    std::vector<GenData> gens;
    std::vector<BlockCellData> blockCells;
    std::vector<RocketTargetData> rocketTarget;
    std::vector<ZElementName> targets;
    int score = 0;  // energy
    int levelScore = 0;
    int genSpecial = 0;
    SwapType swapType = SwapType::INVAILD;
    bool isSpecialSwap = false;

private:
    size_t _ignoring = 0;  // how many messages there were at IgnoreNextGroupIdBegin

    BOOST_DESCRIBE_CLASS(ZEraseMsgResponse, (),
                         (Erase, Gen, GenElements, Modify, ContainModifyData, GetUnstableCoodinats, BlockCell,
                          HoldElement, RocketTarget, (ZEraseMsgResponse & (std::optional<ZEraseMsg>)) Pattern,
                          (ZEraseMsgResponse & (ZEraseMsgs)) Pattern,
                          (ZEraseMsgResponse & (ZEraseMsgs, Condition)) Pattern, IgnoreNextGroupIdBegin,
                          IgnoreNextGroupIdEnd, (ZEraseMsgResponse & (EraseAnim)) Animate,
                          (ZEraseMsgResponse & (EraseAnims)) Animate, Target, GenSpecial, AddScore, SwapBack,
                          SwapReversible, SwapIrreversible, SpecialSwap, Reuse, anims, patterns, erases, modifes, gens,
                          blockCells, rocketTarget, targets, score, levelScore, genSpecial, swapType, isSpecialSwap),
                         (), ())
};

}  // namespace game
