#pragma once

#include "foundation/Engine.h"
#include "puzzle/core/board/ZCoordinate.h"
#include "puzzle/core/elements/ZEraseKinds.h"

#include <array>

namespace game {

// The puzzle's constants, and small facts about kinds, layers and boosters.
class ZEraseDefine {
public:
    static constexpr int CELL_SIZE = 128;
    static constexpr int DEFAULT_MAP_W = 9;
    static constexpr int DEFAULT_MAP_H = 9;
    static constexpr int MAX_MAP_W = 20;
    static constexpr int MAX_MAP_H = 20;
    static constexpr int GRID_MAP_GAP = 600;
    static constexpr int SWAP_DELAY_SEG = 30;
    static constexpr int _elementLayerStep = 50;
    static constexpr int Default_Drop_COUNT = 10;
    static constexpr int Spectial_DropCfg_Count = 3;
    static constexpr int UISpriteScale = 100;
    static constexpr int ROPE_COUNT = 10;
    static constexpr int MAX_DISH_COUNT = 8;
    static constexpr int Max_Square_Priority = 3;
    static constexpr int mapWidthInPixel = 1152;
    static constexpr int mapHeightInPixel = 1152;
    static constexpr float MAP_MAX_DISTANCE = 12.806249618530273f;

    static constexpr std::string_view ORDER_LAYER_GROUND = "Ground";
    static constexpr std::string_view ORDER_LAYER_ELEMENT = "Element";
    static constexpr std::string_view ORDER_LAYER_EFFECT = "Effect";
    static constexpr std::string_view ORDER_LAYER_GAME_UI = "GameUI";
    static constexpr std::string_view ORDER_LAYER_UPON_GAME_UI = "UponGameUI";
    static constexpr std::string_view ORDER_LAYER_UI = "UI";
    static constexpr std::string_view fx_dj_daodan = "fx_dj_daodan";
    static constexpr std::string_view fx_dj_daodan_b = "fx_dj_daodan_b";
    static constexpr std::string_view fx_dj_dingshi = "fx_dj_dingshi";

    // What a swap can do: the cells of m3_swap.
    static constexpr std::string_view Default = "Default";
    static constexpr std::string_view LineH = "LineH";
    static constexpr std::string_view LineV = "LineV";
    static constexpr std::string_view Bomb = "Bomb";
    static constexpr std::string_view EraseColor = "EraseColor";
    static constexpr std::string_view LineCross = "LineCross";
    static constexpr std::string_view LineBomb = "LineBomb";
    static constexpr std::string_view LineColor = "LineColor";
    static constexpr std::string_view SuperBomb = "SuperBomb";
    static constexpr std::string_view BombColor = "BombColor";
    static constexpr std::string_view FullScreen = "FullScreen";
    static constexpr std::string_view SquareBase = "SquareBase";
    static constexpr std::string_view SquareLineH = "SquareLineH";
    static constexpr std::string_view SquareLineV = "SquareLineV";
    static constexpr std::string_view SquareBomb = "SquareBomb";
    static constexpr std::string_view SquareColor = "SquareColor";
    static constexpr std::string_view SuperSquare = "SuperSquare";
    static constexpr std::string_view MedicalKit = "medicalkit";

    // What the rules send to pieces: the columns of m3_msg.
    static constexpr std::string_view MSG_DEFAULT = "default";
    static constexpr std::string_view MSG_EMPTY = "empty";
    static constexpr std::string_view MSG_THREE = "three";
    static constexpr std::string_view MSG_DOUBLE_TAP = "double_tap";
    static constexpr std::string_view MSG_SWAP = "swap";
    static constexpr std::string_view MSG_OBJECT_LEVEL_ERASE = "object_level_erase";
    static constexpr std::string_view MSG_OTHER_LEVEL_NOTIFY = "other_level_notify";
    static constexpr std::string_view MSG_LINE_ERASE = "line_erase";
    static constexpr std::string_view MSG_BOMB_ERASE = "bomb_erase";
    static constexpr std::string_view MSG_SAME_COLOR_ERASE = "same_color_erase";
    static constexpr std::string_view MSG_SQUARE_ERASE = "square_erase";
    static constexpr std::string_view MSG_NEIGHBOR_NOTIFY = "neighbor_notify";
    static constexpr std::string_view MSG_CREATE_JAM = "create_jam";
    static constexpr std::string_view MSG_SPADE_TAP = "spade_tap";
    static constexpr std::string_view MSG_BOOMSET_TAP = "boomset_tap";
    static constexpr std::string_view MSG_SPADE_ITEM_NORMAL = "spade_item_normal";
    static constexpr std::string_view MSG_BONUS_TIME = "bonus_time";
    static constexpr std::string_view MSG_TRIGGER = "trigger";
    static constexpr std::string_view MSG_ENERGY_BOMB = "energy_bomb";
    static constexpr std::string_view MSG_SQUARE_LINE_H = "square_line_h";
    static constexpr std::string_view MSG_SQUARE_LINE_V = "square_line_v";
    static constexpr std::string_view MSG_SQUARE_BOMB = "square_bomb";
    static constexpr std::string_view MSG_MAGIC_TURN_LINE = "magic_turn_line";
    static constexpr std::string_view MSG_MAGIC_TURN_BOMB = "magic_turn_bomb";
    static constexpr std::string_view MSG_MAGIC_TURN_SQUARE = "magic_turn_square";
    static constexpr std::string_view MSG_ROCKET_ERASE = "rocket_erase";
    static constexpr std::string_view MSG_CREATE_SPREAD_SAND = "create_spread_sand";
    static constexpr std::string_view MSG_CREATE_GARDEN_SAND = "create_garden_sand";
    static constexpr std::string_view MSG_UNIVERSAL_FLY_TO_TARGET = "universal_fly_to_target";
    static constexpr std::string_view MSG_UNIVERSAL_CREATE_ELEMENT = "universal_gen_create_element";
    static constexpr std::string_view MSG_CREATE_UNIVERSAL_NORMALA = "create_universal_normalA";
    static constexpr std::string_view MSG_CREATE_UNIVERSAL_NORMALB = "create_universal_normalB";
    static constexpr std::string_view MSG_CREATE_UNIVERSAL_NORMALD = "create_universal_normalD";
    static constexpr std::string_view MSG_CREATE_UNIVERSAL_NORMALE = "create_universal_normalE";
    static constexpr std::string_view MSG_CREATE_UNIVERSAL_NORMALF = "create_universal_normalF";
    static constexpr std::string_view MSG_CREATE_UNIVERSAL_BLUB = "create_universal_blub";
    static constexpr std::string_view MSG_CREATE_UNIVERSAL_LINE_H = "create_universal_line_h";
    static constexpr std::string_view MSG_CREATE_UNIVERSAL_LINE_V = "create_universal_line_v";
    static constexpr std::string_view MSG_CREATE_UNIVERSAL_ROCKET = "create_universal_rocket";
    static constexpr std::string_view MSG_CREATE_UNIVERSAL_SAME = "create_universal_same";

    static constexpr std::string_view BOOSTER_PRE_DOUBLE_BOMB = "pre_double_bomb";
    static constexpr std::string_view BOOSTER_PRE_LINE_ERASE = "pre_line_erase";
    static constexpr std::string_view BOOSTER_PRE_COLOR_ERASE = "pre_color_erase";
    static constexpr std::string_view BOOSTER_IN_ONE_ERASE = "in_one_erase";
    static constexpr std::string_view BOOSTER_IN_LINE_ERASE_H = "in_line_erase_h";
    static constexpr std::string_view BOOSTER_IN_LINE_ERASE_V = "in_line_erase_v";
    static constexpr std::string_view BOOSTER_IN_LINE_ERASE = "in_line_erase";
    static constexpr std::string_view BOOSTER_IN_BOMB_SET = "in_bomb_set";
    static constexpr std::string_view BOOSTER_IN_SHUFFLE = "in_shuffle";
    static constexpr std::string_view BOOSTER_AFTER_LINE_R = "line_r";
    static constexpr std::string_view BOOSTER_AFTER_LINE_V = "line_v";
    static constexpr std::string_view BOOSTER_AFTER_LINE_H = "line_h";
    static constexpr std::string_view BOOSTER_AFTER_BOMB = "bomb";
    static constexpr std::string_view BOOSTER_AFTER_COLOR_ERASE = "color_erase";
    static constexpr std::string_view BOOSTER_AFTER_SQUARE_ERASE = "square_erase";

    static constexpr std::array ALL_DIRS = {ZDirection::LEFT, ZDirection::RIGHT, ZDirection::TOP, ZDirection::BOTTOM};
    static constexpr std::array ALL_DIRS_BOX = {
        ZDirection::NONE,         ZDirection::LEFT,      ZDirection::LEFT_TOP,
        ZDirection::TOP,          ZDirection::RIGHT_TOP, ZDirection::RIGHT,
        ZDirection::RIGHT_BOTTOM, ZDirection::BOTTOM,    ZDirection::LEFT_BOTTOM};
    static constexpr std::array BOTTOM_LAYERS = {ZElementLayer::SAND};
    static constexpr std::array TOP_LAYERS = {ZElementLayer::FLAP, ZElementLayer::ROPE,  ZElementLayer::CIRRUS,
                                              ZElementLayer::WOOD, ZElementLayer::JELLY, ZElementLayer::BUBBLE,
                                              ZElementLayer::ICE};
    static constexpr std::array Super_Square_Fly_Offset = {Vector2{0, 130}, Vector2{-120, -45}, Vector2{150, -60}};

    static bool IsSpecialElement(ZElementGroup group) {
        return group >= ZElementGroup::LINE_H && group <= ZElementGroup::SQUARE_ERASE;
    }
    static bool IsNormalElement(ZElementName name) {
        return name >= ZElementName::NORMAL_A && name <= ZElementName::NORMAL_F;
    }
    static bool IsFixedElement(ZElementName name) { return name >= ZElementName::NORMAL_A; }
    static bool HasCell(ZElementName name) { return name > ZElementName::AIR; }
    static bool IsObstacleElement(ZElementGroup group);

    // The names in lower case, as the tables spell them. They last for the whole run.
    static std::string_view GetGroupString(ZElementGroup group);
    static std::string_view MsgFromPattern(PatternName pattern);

    static std::string_view GetColorDesc(int color);
    static std::array<int, 6> GetTowelColors() { return {5, 2, 3, 4, 1, 6}; }
    static std::string_view GetRocketFxByColor(int color) { return color < 0 ? fx_dj_daodan : fx_dj_dingshi; }

    // The scene layer of the board, and sorting orders within ORDER_LAYER_ELEMENT.
    static int M3_Layer();
    static int GetElementTopOrder() { return 550; }
    static int ElementLayerToOrder(ZElementLayer layer, bool isGround, ZElementGroup group);
    static int GetArgsByGroup(ZElementGroup group);

    // The nearest of the four; a tie is vertical.
    static ZDirection MakeDirection(Vector2 from, Vector2 to);
    static Vector2 DirectionToVec(ZDirection direction);

    // The specials that a booster places. A line of either direction costs one draw of ZEraseRandom.
    static std::vector<ZElementName> BoosterToElements(std::string_view boosterId);

    // Rewards of the bonus run, from game_config.
    static int MagicToCoin(ZElementName name);
    static int MagicToTicket(int index);
    static int EnergyToCoin();
    static int EnergyToTicket();

    BOOST_DESCRIBE_CLASS(
        ZEraseDefine, (),
        (CELL_SIZE, DEFAULT_MAP_W, DEFAULT_MAP_H, MAX_MAP_W, MAX_MAP_H, GRID_MAP_GAP, SWAP_DELAY_SEG, _elementLayerStep,
         Default_Drop_COUNT, Spectial_DropCfg_Count, UISpriteScale, ROPE_COUNT, MAX_DISH_COUNT, Max_Square_Priority,
         mapWidthInPixel, mapHeightInPixel, MAP_MAX_DISTANCE, ORDER_LAYER_GROUND, ORDER_LAYER_ELEMENT,
         ORDER_LAYER_EFFECT, ORDER_LAYER_GAME_UI, ORDER_LAYER_UPON_GAME_UI, ORDER_LAYER_UI, fx_dj_daodan,
         fx_dj_daodan_b, fx_dj_dingshi, Default, LineH, LineV, Bomb, EraseColor, LineCross, LineBomb, LineColor,
         SuperBomb, BombColor, FullScreen, SquareBase, SquareLineH, SquareLineV, SquareBomb, SquareColor, SuperSquare,
         MedicalKit, MSG_DEFAULT, MSG_EMPTY, MSG_THREE, MSG_DOUBLE_TAP, MSG_SWAP, MSG_OBJECT_LEVEL_ERASE,
         MSG_OTHER_LEVEL_NOTIFY, MSG_LINE_ERASE, MSG_BOMB_ERASE, MSG_SAME_COLOR_ERASE, MSG_SQUARE_ERASE,
         MSG_NEIGHBOR_NOTIFY, MSG_CREATE_JAM, MSG_SPADE_TAP, MSG_BOOMSET_TAP, MSG_SPADE_ITEM_NORMAL, MSG_BONUS_TIME,
         MSG_TRIGGER, MSG_ENERGY_BOMB, MSG_SQUARE_LINE_H, MSG_SQUARE_LINE_V, MSG_SQUARE_BOMB, MSG_MAGIC_TURN_LINE,
         MSG_MAGIC_TURN_BOMB, MSG_MAGIC_TURN_SQUARE, MSG_ROCKET_ERASE, MSG_CREATE_SPREAD_SAND, MSG_CREATE_GARDEN_SAND,
         MSG_UNIVERSAL_FLY_TO_TARGET, MSG_UNIVERSAL_CREATE_ELEMENT, MSG_CREATE_UNIVERSAL_NORMALA,
         MSG_CREATE_UNIVERSAL_NORMALB, MSG_CREATE_UNIVERSAL_NORMALD, MSG_CREATE_UNIVERSAL_NORMALE,
         MSG_CREATE_UNIVERSAL_NORMALF, MSG_CREATE_UNIVERSAL_BLUB, MSG_CREATE_UNIVERSAL_LINE_H,
         MSG_CREATE_UNIVERSAL_LINE_V, MSG_CREATE_UNIVERSAL_ROCKET, MSG_CREATE_UNIVERSAL_SAME, BOOSTER_PRE_DOUBLE_BOMB,
         BOOSTER_PRE_LINE_ERASE, BOOSTER_PRE_COLOR_ERASE, BOOSTER_IN_ONE_ERASE, BOOSTER_IN_LINE_ERASE_H,
         BOOSTER_IN_LINE_ERASE_V, BOOSTER_IN_LINE_ERASE, BOOSTER_IN_BOMB_SET, BOOSTER_IN_SHUFFLE, BOOSTER_AFTER_LINE_R,
         BOOSTER_AFTER_LINE_V, BOOSTER_AFTER_LINE_H, BOOSTER_AFTER_BOMB, BOOSTER_AFTER_COLOR_ERASE,
         BOOSTER_AFTER_SQUARE_ERASE, ALL_DIRS, ALL_DIRS_BOX, BOTTOM_LAYERS, TOP_LAYERS, Super_Square_Fly_Offset,
         M3_Layer, IsSpecialElement, IsNormalElement, IsFixedElement, HasCell, IsObstacleElement, GetGroupString,
         MsgFromPattern, GetColorDesc, GetTowelColors, GetRocketFxByColor, GetElementTopOrder, ElementLayerToOrder,
         GetArgsByGroup, MakeDirection, DirectionToVec, BoosterToElements, MagicToCoin, MagicToTicket, EnergyToCoin,
         EnergyToTicket),
        (), ())
};

}  // namespace game
