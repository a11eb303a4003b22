#pragma once

#include "engine/core/math/Curve.h"
#include "foundation/components/ZSingleton.h"

namespace game {

// How an editor presents a field of ZSegmentConfig.
struct ZM3Config {
    std::string group;
    std::string description;
};
BOOST_DESCRIBE_STRUCT(ZM3Config, (), (group, description))

// Every duration, speed and force of the puzzle. Durations count segments, which are fixed steps of the engine; the
// floats named Time, DELAY or WAIT are seconds, lengths are board units and areas are cells.
class ZSegmentConfig : public Component {
public:
    float SecPerSeg() const;

    // Nothing for a name that is no numeric field.
    static std::optional<ZM3Config> LabelOf(std::string_view field);

    int Normal_Element_Erase_Seg = 20;
    int Common_Element_Erase_Seg = 10;
    int Common_Element_Hold_Seg = 20;
    float Normal_Element_Erase_Animation_Play_Time = 0.15f;
    float Normal_Element_Erase_Broken_Delay_Time = 0.1f;
    float Normal_Element_Erase_Diffuse_Time = 0.1f;
    int Hammer_Animation_Seg = 70;
    int Shuff_Animation_Waite_Seg = 40;
    int Shuff_Animation_Seg = 100;
    int Square_Erase_Delay = 10;
    int Square_Double_Erase_Delay = 10;
    int Square_Plane_Seg = 140;
    int Square_Plane_Launch_Wait = 25;
    float Square_Check_Point = 0.5f;
    int Square_Plane_Launch_Wait2 = 10;
    float Square_Plane_Fly_Speed = 1;
    float Square_Plane_Fly_Speed2 = 1;
    float Square_Plane_Fly_Angle1 = 15;
    float Square_Plane_Fly_Angle2 = 80;
    int Super_Square_Fly_Time = 25;
    int Combie_Special_Seg = 15;
    int Combie_Special_Block_Seg = 15;
    int JAM_GEN_PRE_SEG = 2;
    int JAM_GEN_SEG = 36;
    int SPREAD_GEN_SEG = 8;
    int Collection_Fly_Seg = 8;
    int Collection_Min_Block_Seg = 15;
    int GiftBox_Delay = 15;
    int Bubble_Fly_Seg = 6;
    int FALL_INIT_SPEED = 30;
    int FALL_MAX_SPEED = 110;
    int FALL_ACCELERATION = 30;
    int FALL_INTERVAL = 2;
    float BOUNCE_SCALE = 0.9f;
    float BOUNCE_MOVE_LENGTH = 10;
    float BOUNCE_TIME = 0.1f;
    float BOUNCE_RESET_TIME = 0.1f;
    int LINE_ERASE_GAP_SEG = 3;
    int LINE_ERASE_WAIT_SEG = 12;
    int LINE_ERASE_MIN_BLOCK_SEG = 20;
    float LINE_ERASE_EFFECT_REMOVE_DELAY = 0.1f;
    int LINE_ERASE_EFFECT_OUT = 30;
    int LINE_ERASE_THREE_WAIT_SEG = 5;
    int LINE_ERASE_THREE_Anim_SEG = 30;
    int BOMB_ERASE_MIN_BLOCK_SEG = 30;
    int BOMB_ERASE_DELAY = 10;
    int BOMB_ERASE_GAP_SEG = 5;
    int BOMB_ERASE_SUPER_BOMB_DELAY = 20;
    int MAGIC_ERASE_RAY_DELAY = 30;
    int MAGIC_ERASE_RAY_INTERVAL = 5;
    int MAGIC_ERASE_RAY_SPEED = 30;
    int MAGIC_ERASE_RAY_MAX_SEG = 12;
    int MAGIC_ERASE_MIN_BLOCK_SEG = 30;
    int MAGIC_ERASE_FINISH_DELAY_SEG = 20;
    int FULLSCREEN_DELAY = 0;
    int FULLSCREEN_ERASE_INTERVAL = 2;
    int FULLSCREEN_ERASE_BLOCK = 15;
    int SHELL_ERASE_MIN_BLOCK_SEG = 12;
    int Universal_Element_Hold_Seg = 30;
    int Universal_Element_CREATE_Seg = 40;
    int GARDEN_GEN_SAND_BLOCK_SEG = 50;
    int HONEY_ERASE_MIN_BLOCK_SEG = 20;
    int DIAMOND_ERASE_MIN_BLOCK_SEG = 12;
    int BONUS_MODE_EXPLORE_INTERVAL = 15;
    int SWAP_SEG = 10;
    int PUSH_ELA_RATIO = 70;
    int PUSH_FRC_RATIO = 600;
    int PUSH_MAX_SPEED = 400;
    int PUSH_BOMB_AREA = 5;
    int PUSH_BOMB_FORCE = 80;
    float PUSH_BOMB_SPEED = 0.5f;
    int PUSH_DOUBLE_BOMB_AREA = 7;
    float PUSH_DOUBLE_BOMB_WAIT = 0.3f;
    float PUSH_LINE_SPEED = 0.07f;
    int PUSH_LINE_AREA = 1;
    int PUSH_LINE_FORCE = 300;
    float PUSH_LINE_DELAY = 0.3f;
    int PUSH_3x3SQUARE_AREA = 4;
    int PUSH_3x3SQUARE_FORCE = 130;
    int PUSH_SQUARE_FORCE = 80;
    int PUSH_THREE_LINE_AREA = 2;
    float PUSH_THREE_LINE_DEALY = 0.1f;
    engine::Curve flyTargetHeightCurve;  // of a piece on its way to the display, by its progress from 0 to 1

    BOOST_DESCRIBE_CLASS(
        ZSegmentConfig, (Component),
        (SecPerSeg, LabelOf, Normal_Element_Erase_Seg, Common_Element_Erase_Seg, Common_Element_Hold_Seg,
         Normal_Element_Erase_Animation_Play_Time, Normal_Element_Erase_Broken_Delay_Time,
         Normal_Element_Erase_Diffuse_Time, Hammer_Animation_Seg, Shuff_Animation_Waite_Seg, Shuff_Animation_Seg,
         Square_Erase_Delay, Square_Double_Erase_Delay, Square_Plane_Seg, Square_Plane_Launch_Wait, Square_Check_Point,
         Square_Plane_Launch_Wait2, Square_Plane_Fly_Speed, Square_Plane_Fly_Speed2, Square_Plane_Fly_Angle1,
         Square_Plane_Fly_Angle2, Super_Square_Fly_Time, Combie_Special_Seg, Combie_Special_Block_Seg, JAM_GEN_PRE_SEG,
         JAM_GEN_SEG, SPREAD_GEN_SEG, Collection_Fly_Seg, Collection_Min_Block_Seg, GiftBox_Delay, Bubble_Fly_Seg,
         FALL_INIT_SPEED, FALL_MAX_SPEED, FALL_ACCELERATION, FALL_INTERVAL, BOUNCE_SCALE, BOUNCE_MOVE_LENGTH,
         BOUNCE_TIME, BOUNCE_RESET_TIME, LINE_ERASE_GAP_SEG, LINE_ERASE_WAIT_SEG, LINE_ERASE_MIN_BLOCK_SEG,
         LINE_ERASE_EFFECT_REMOVE_DELAY, LINE_ERASE_EFFECT_OUT, LINE_ERASE_THREE_WAIT_SEG, LINE_ERASE_THREE_Anim_SEG,
         BOMB_ERASE_MIN_BLOCK_SEG, BOMB_ERASE_DELAY, BOMB_ERASE_GAP_SEG, BOMB_ERASE_SUPER_BOMB_DELAY,
         MAGIC_ERASE_RAY_DELAY, MAGIC_ERASE_RAY_INTERVAL, MAGIC_ERASE_RAY_SPEED, MAGIC_ERASE_RAY_MAX_SEG,
         MAGIC_ERASE_MIN_BLOCK_SEG, MAGIC_ERASE_FINISH_DELAY_SEG, FULLSCREEN_DELAY, FULLSCREEN_ERASE_INTERVAL,
         FULLSCREEN_ERASE_BLOCK, SHELL_ERASE_MIN_BLOCK_SEG, Universal_Element_Hold_Seg, Universal_Element_CREATE_Seg,
         GARDEN_GEN_SAND_BLOCK_SEG, HONEY_ERASE_MIN_BLOCK_SEG, DIAMOND_ERASE_MIN_BLOCK_SEG, BONUS_MODE_EXPLORE_INTERVAL,
         SWAP_SEG, PUSH_ELA_RATIO, PUSH_FRC_RATIO, PUSH_MAX_SPEED, PUSH_BOMB_AREA, PUSH_BOMB_FORCE, PUSH_BOMB_SPEED,
         PUSH_DOUBLE_BOMB_AREA, PUSH_DOUBLE_BOMB_WAIT, PUSH_LINE_SPEED, PUSH_LINE_AREA, PUSH_LINE_FORCE,
         PUSH_LINE_DELAY, PUSH_3x3SQUARE_AREA, PUSH_3x3SQUARE_FORCE, PUSH_SQUARE_FORCE, PUSH_THREE_LINE_AREA,
         PUSH_THREE_LINE_DEALY, flyTargetHeightCurve),
        (), ())
};

class ZEraseConfig : public ZSingleton::Singleton<ZEraseConfig> {
public:
    // The values in force: those of the template "Match/SegmentConsts", loaded again whenever its object is gone.
    static ZSegmentConfig& segConfig() {
        ZSegmentConfig* config = _config;
        return config ? *config : Load();
    }

private:
    static ZSegmentConfig& Load();

    static inline Weak<ZSegmentConfig> _config;

    BOOST_DESCRIBE_CLASS(ZEraseConfig, (ZSingleton::Singleton<ZEraseConfig>), (segConfig), (), ())
};

}  // namespace game
