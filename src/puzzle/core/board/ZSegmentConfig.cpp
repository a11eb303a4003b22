#include "puzzle/core/board/ZSegmentConfig.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "resources/ResourceFacade.h"

namespace game {

float ZSegmentConfig::SecPerSeg() const {
    return engine::Clock::fixedStep;
}

std::optional<ZM3Config> ZSegmentConfig::LabelOf(std::string_view field) {
    static constexpr struct {
        const char *field, *group, *description;
    } labels[] = {
        {"Normal_Element_Erase_Seg", "通用", "普通元素消除时间"},
        {"Common_Element_Erase_Seg", "通用", "通用元素消除时间"},
        {"Common_Element_Hold_Seg", "通用", "通用元素占位时间"},
        {"Normal_Element_Erase_Animation_Play_Time", "普通元素消除时间序列", "普通元素消除动画时间长度"},
        {"Normal_Element_Erase_Broken_Delay_Time", "普通元素消除时间序列", "普通元素消除破碎特效播放延后时间"},
        {"Normal_Element_Erase_Diffuse_Time", "普通元素消除时间序列", "普通元素消除扩散特效播放延后时间"},
        {"Hammer_Animation_Seg", "关内道具", "锤子动画时间"},
        {"Shuff_Animation_Waite_Seg", "关内道具", "Shuff动画等待时间"},
        {"Shuff_Animation_Seg", "关内道具", "Shuff动画时间"},
        {"Square_Erase_Delay", "田字消", "小十字消除延时"},
        {"Square_Double_Erase_Delay", "田字消", "小田字消除延时"},
        {"Square_Plane_Seg", "田字消", "飞机飞行时间"},
        {"Square_Plane_Launch_Wait", "田字消", "飞机起飞等待"},
        {"Square_Check_Point", "田字消", "飞行过程中检查点(百分比)"},
        {"Square_Plane_Launch_Wait2", "田字消", "飞机带着其他道具起飞等待"},
        {"Square_Plane_Fly_Speed", "田字消", "飞机飞行速度"},
        {"Square_Plane_Fly_Speed2", "田字消", "飞机飞行加速度"},
        {"Square_Plane_Fly_Angle1", "田字消", "飞机飞行角度下限"},
        {"Square_Plane_Fly_Angle2", "田字消", "飞机飞行角度上限"},
        {"Super_Square_Fly_Time", "田字消", "双飞机第一段飞行时间 （frame）"},
        {"Combie_Special_Seg", "通用", "道具合成时间"},
        {"Combie_Special_Block_Seg", "通用", "道具合成占位时间"},
        {"JAM_GEN_PRE_SEG", "果酱", "果酱生成提前(保证果酱蔓延)"},
        {"JAM_GEN_SEG", "果酱", "果酱生成动画时间"},
        {"SPREAD_GEN_SEG", "扩散沙地", "扩散沙地生成动画时间"},
        {"Collection_Fly_Seg", "掉落物生成机", "掉落物飞行时间"},
        {"Collection_Min_Block_Seg", "掉落物生成机", "最小占位时间"},
        {"GiftBox_Delay", "道具礼盒", "掉落物延迟创建时间"},
        {"Bubble_Fly_Seg", "泡泡机", "泡泡飞行时间"},
        {"FALL_INIT_SPEED", "掉落相关", "基础速度"},
        {"FALL_MAX_SPEED", "掉落相关", "最大速度"},
        {"FALL_ACCELERATION", "掉落相关", "加速度"},
        {"FALL_INTERVAL", "掉落相关", "掉落检查间隔"},
        {"BOUNCE_SCALE", "回弹动画", "回弹形变数值"},
        {"BOUNCE_MOVE_LENGTH", "回弹动画", "回弹位移数值"},
        {"BOUNCE_TIME", "回弹动画", "形变时间"},
        {"BOUNCE_RESET_TIME", "回弹动画", "形变恢复时间"},
        {"LINE_ERASE_GAP_SEG", "行列消除", "消除间隔"},
        {"LINE_ERASE_WAIT_SEG", "行列消除", "消除等待"},
        {"LINE_ERASE_MIN_BLOCK_SEG", "行列消除", "最小占位时间"},
        {"LINE_ERASE_EFFECT_REMOVE_DELAY", "行列消除", "导弹消失等待时间"},
        {"LINE_ERASE_EFFECT_OUT", "行列消除", "导弹出界格子数量"},
        {"LINE_ERASE_THREE_WAIT_SEG", "行列消除", "三横三竖消除等待"},
        {"LINE_ERASE_THREE_Anim_SEG", "行列消除", "三横三竖消除动画时长"},
        {"BOMB_ERASE_MIN_BLOCK_SEG", "炸弹消除", "最小占位时间"},
        {"BOMB_ERASE_DELAY", "炸弹消除", "延时时间"},
        {"BOMB_ERASE_GAP_SEG", "炸弹消除", "消除间隔"},
        {"BOMB_ERASE_SUPER_BOMB_DELAY", "炸弹消除", "双炸弹延时"},
        {"MAGIC_ERASE_RAY_DELAY", "同色消除", "射线开始延时时间"},
        {"MAGIC_ERASE_RAY_INTERVAL", "同色消除", "射线间隔"},
        {"MAGIC_ERASE_RAY_SPEED", "同色消除", "射线速度"},
        {"MAGIC_ERASE_RAY_MAX_SEG", "同色消除", "射线最长运行时间"},
        {"MAGIC_ERASE_MIN_BLOCK_SEG", "同色消除", "最小占位时间"},
        {"MAGIC_ERASE_FINISH_DELAY_SEG", "同色消除", "动画完成后等待时间"},
        {"FULLSCREEN_DELAY", "全屏消除", "蓄力时间"},
        {"FULLSCREEN_ERASE_INTERVAL", "全屏消除", "消除间隔"},
        {"FULLSCREEN_ERASE_BLOCK", "全屏消除", "最小占位时间"},
        {"SHELL_ERASE_MIN_BLOCK_SEG", "贝壳", "消除占位时间"},
        {"Universal_Element_Hold_Seg", "生成器", "生成器元素占位时间"},
        {"Universal_Element_CREATE_Seg", "生成器", "生成器元素延迟生成时间"},
        {"GARDEN_GEN_SAND_BLOCK_SEG", "花圃", "延迟消除时间"},
        {"HONEY_ERASE_MIN_BLOCK_SEG", "蜂蜜", "消除占位时间"},
        {"DIAMOND_ERASE_MIN_BLOCK_SEG", "蜂蜜罐", "消除占位时间"},
        {"BONUS_MODE_EXPLORE_INTERVAL", "奖励模式", "爆炸间隔"},
        {"SWAP_SEG", "交换动画", "交换动画时长"},
        {"PUSH_ELA_RATIO", "元素碰撞", "弹性系数"},
        {"PUSH_FRC_RATIO", "元素碰撞", "摩擦系数"},
        {"PUSH_MAX_SPEED", "元素碰撞", "最大速度"},
        {"PUSH_BOMB_AREA", "元素碰撞", "炸弹范围"},
        {"PUSH_BOMB_FORCE", "元素碰撞", "炸弹力度"},
        {"PUSH_BOMB_SPEED", "元素碰撞", "炸弹传播速度"},
        {"PUSH_DOUBLE_BOMB_AREA", "元素碰撞", "双炸弹范围"},
        {"PUSH_DOUBLE_BOMB_WAIT", "元素碰撞", "双炸弹等待"},
        {"PUSH_LINE_SPEED", "元素碰撞", "横竖消除传播速度"},
        {"PUSH_LINE_AREA", "元素碰撞", "横竖消除影响范围"},
        {"PUSH_LINE_FORCE", "元素碰撞", "横竖消除力度"},
        {"PUSH_LINE_DELAY", "元素碰撞", "横竖消除延时"},
        {"PUSH_3x3SQUARE_AREA", "元素碰撞", "双小导弹区域"},
        {"PUSH_3x3SQUARE_FORCE", "元素碰撞", "双小导弹力度"},
        {"PUSH_SQUARE_FORCE", "元素碰撞", "小导弹力度"},
        {"PUSH_THREE_LINE_AREA", "元素碰撞", "三横三竖区域"},
        {"PUSH_THREE_LINE_DEALY", "元素碰撞", "三横三竖"},
    };
    for (const auto& label : labels) {
        if (label.field == field) return ZM3Config{label.group, label.description};
    }
    return std::nullopt;
}

ZSegmentConfig& ZEraseConfig::Load() {
    SceneObject* holder = ResourceFacade::Instance().LoadTemplate("Match/SegmentConsts", false);
    _config = holder ? holder->Get<ZSegmentConfig>() : nullptr;
    if (!_config) throw std::runtime_error("Match/SegmentConsts is missing, or has no ZSegmentConfig");
    if (SceneObject* mode = engine::World::Find("MatchManager")) {
        holder->transform->SetParent(mode->transform, engine::Keep::WorldPose);
    }
    return *_config;
}

}  // namespace game
