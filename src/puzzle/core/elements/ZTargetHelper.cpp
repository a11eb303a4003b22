#include "puzzle/core/elements/ZTargetHelper.h"

namespace game {
namespace {

// A target, the layer of its pieces, and the run of kinds that count for it.
struct TargetRow {
    ZLvTarget target;
    ZElementLayer layer;
    ZElementName first;
    ZElementName last = first;
};

std::span<const TargetRow> TargetRows() {
    using enum ZElementName;
    using Layer = ZElementLayer;
    using Target = ZLvTarget;
    static constexpr TargetRow rows[] = {
        {Target::NORMAL_A, Layer::OBJECT, NORMAL_A},
        {Target::NORMAL_B, Layer::OBJECT, NORMAL_B},
        {Target::NORMAL_C, Layer::OBJECT, NORMAL_C},
        {Target::NORMAL_D, Layer::OBJECT, NORMAL_D},
        {Target::NORMAL_E, Layer::OBJECT, NORMAL_E},
        {Target::NORMAL_F, Layer::OBJECT, NORMAL_F},
        {Target::SAND, Layer::SAND, SAND_L1, SAND_L3},
        {Target::SPREAD_SAND, Layer::SAND, SPREAD_SAND},
        {Target::JAM, Layer::SAND, JAM},
        {Target::COLLECTION, Layer::OBJECT, COLLECTION1, COLLECTION3},
        {Target::BALLOON, Layer::OBJECT, BALLOON},
        {Target::COIN, Layer::OBJECT, COIN},
        {Target::BREAD, Layer::OBJECT, BREAD, BREAD_MACHINE},
        {Target::TIRE, Layer::OBJECT, TIRE},
        {Target::DIAMOND, Layer::OBJECT, DIAMOND},
        {Target::BULB, Layer::OBJECT, BULB_1, BULB_2},
        {Target::PLANT, Layer::OBJECT, PLANT},
        {Target::TOWEL, Layer::OBJECT, TOWEL},
        {Target::STATUE, Layer::OBJECT, STATUE_1, STATUE_3},
        {Target::BUBBLE, Layer::BUBBLE, BUBBLE},
        {Target::COLORWOOD, Layer::WOOD, COLOR_BOX1, COLOR_BOX3},
        {Target::JEWELRY_BOX, Layer::OBJECT, JEWELRY_BOX1, JEWELRY_BOX2},
        {Target::MATCH_BOMB, Layer::OBJECT, MATCH_BOMB},
        {Target::ROPE_HEAD, Layer::ROPE, ROPE_HEAD1, ROPE_HEAD2},
        {Target::CIRRUS, Layer::CIRRUS, CIRRUS_L1, CIRRUS_L3},
        {Target::WOOD, Layer::WOOD, WOOD_1, WOOD_4},
        {Target::HANOI, Layer::OBJECT, HANOI_L1, HANOI_L3},
        {Target::JELLY, Layer::JELLY, JELLY_L1, JELLY_L3},
        {Target::STONE, Layer::OBJECT, STONE_L1, STONE_L2},
        {Target::SAFEBOX, Layer::OBJECT, SAFEBOX_0, SAFEBOX_4},
        {Target::BALL, Layer::OBJECT, BALL},
        {Target::MOUSE, Layer::OBJECT, MOUSE, MOUSE_HOLE},
        {Target::ICE, Layer::ICE, ICE_1, ICE_2},
        {Target::LOGGERS, Layer::OBJECT, LOGGERS},
        {Target::MEDICALKIT, Layer::OBJECT, MEDICALKIT_1, MEDICALKIT_2},
        {Target::GARDEN, Layer::OBJECT, GARDEN1, GARDEN5},
    };
    return rows;
}

bool IsColourTarget(ZLvTarget target) {
    return target >= ZLvTarget::NORMAL_A && target <= ZLvTarget::NORMAL_F;
}

}  // namespace

ZLvTarget ZTargetHelper::GetTarget(ZElementName kind) {
    if (kind >= ZElementName::DIKUAI_XIAODAO && kind <= ZElementName::DIKUAI_RANYOU) {
        return engine::EnumValue<ZLvTarget>(engine::EnumName(kind)).value();
    }
    for (const TargetRow& row : TargetRows()) {
        if (kind >= row.first && kind <= row.last) return row.target;
    }
    return ZLvTarget::NONE;
}

ZElementLayer ZTargetHelper::GetTargetLayer(ZLvTarget target) {
    const auto row = std::ranges::find(TargetRows(), target, &TargetRow::target);
    return row == TargetRows().end() ? ZElementLayer::NONE : row->layer;
}

ZElementName ZTargetHelper::GetTargetName(ZLvTarget target) {
    return IsColourTarget(target) ? std::ranges::find(TargetRows(), target, &TargetRow::target)->first
                                  : ZElementName::NONE;
}

bool ZTargetHelper::IsCounted(ZLvTarget target) {
    if (target == ZLvTarget::NONE) return false;
    return std::ranges::any_of(engine::Enumerators<ZElementName>(), [target](const engine::Enumerator& kind) {
        return GetTarget(static_cast<ZElementName>(kind.value)) == target;
    });
}

bool ZTargetHelper::IsUnlimitedTarget(ZLvTarget target) {
    return IsColourTarget(target) || target == ZLvTarget::COIN;
}

bool ZTargetHelper::TargetNeedFlyAnim(ZLvTarget target) {
    using enum ZLvTarget;
    constexpr std::array staying = {SAND, SPREAD_SAND, JAM, CIRRUS, WOOD, HANOI, JELLY, STONE, ICE};
    return std::ranges::count(staying, target) == 0;
}

bool ZTargetHelper::TargetNeedPlayDiffuseFx(ZLvTarget target) {
    return IsColourTarget(target);
}

}  // namespace game
