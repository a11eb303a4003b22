#pragma once

#include "puzzle/core/elements/ZEraseKinds.h"
#include "puzzle/core/tables/ZTable.h"

namespace game {

// A kind of piece. A flag is set only when it is exactly 1.
struct M3ElementRow : ZTableRow {
    static constexpr std::string_view key = "m3_element";

    ZElementName Id{};
    std::string Name;
    ZElementGroup Group{};
    ZElementLayer Layer{};
    int Width = 0;
    int Height = 0;
    int Level = 0;
    int EraseColor = 0;  // 1 to 6; 0 for none
    std::string Prefab;
    std::string Resource;
    std::string GroundLayer;  // a template that joins neighbouring tiles
    std::string TapAnim;
    std::string TapFx;
    int TapUnderLayer = 0;
    std::string EraseAnim;
    std::string EraseFx;
    std::string EraseSound;
    std::string MoveSound;
    int CanSwap = 0;
    int CanDrop = 0;
    int CanShuffle = 0;
    int CanErase = 0;
    int Frozen = 0;
    int ExploreBlock = 0;  // lines and blasts: 0 pass, 2 stop, 1 as the next layer says
    int SpreadBlock = 0;   // keeps spreading sand out
    int HideObject = 0;    // from the colour specials
    int PassSameLevelMsg = 0;
    int PassNeighborMsg = 0;
    int CanMatch = 0;
    int ErasePriority = 0;  // 1 to 3: how much specials like it as a target
    int CanSelect = 0;

    // Brings ErasePriority into its range.
    void Finish();
};
BOOST_DESCRIBE_STRUCT(M3ElementRow, (ZTableRow),
                      (Id, Name, Group, Layer, Width, Height, Level, EraseColor, Prefab, Resource, GroundLayer, TapAnim,
                       TapFx, TapUnderLayer, EraseAnim, EraseFx, EraseSound, MoveSound, CanSwap, CanDrop, CanShuffle,
                       CanErase, Frozen, ExploreBlock, SpreadBlock, HideObject, PassSameLevelMsg, PassNeighborMsg,
                       CanMatch, ErasePriority, CanSelect))

class ZTableM3Element : public ZTable<M3ElementRow> {
    BOOST_DESCRIBE_CLASS(ZTableM3Element, (ZTable<M3ElementRow>), (), (), ())
};

// What a swap does: the row is the first piece's group, the column the second's.
struct M3SwapRow : ZTableRow {
    static constexpr std::string_view key = "m3_swap";

    std::string Id;
    std::string Empty;
    std::string Normal;
    std::string LineH;
    std::string LineV;
    std::string Bomb;
    std::string ColorErase;
    std::string SquareErase;
    std::string Coin;
    std::string Tire;
    std::string Hanoi;
    std::string Collection;
    std::string EnergyBomb;
    std::string MatchBomb;
    std::string Ball;
    std::string Bulb;
    std::string MedicalKit;

    static constexpr ColumnKey oddKeys[] = {{"Bulb", "bulb", "KEY_Bulb"},
                                            {"MedicalKit", "medicalkit", "KEY_MedicalKit"}};
};
BOOST_DESCRIBE_STRUCT(M3SwapRow, (ZTableRow),
                      (Id, Empty, Normal, LineH, LineV, Bomb, ColorErase, SquareErase, Coin, Tire, Hanoi, Collection,
                       EnergyBomb, MatchBomb, Ball, Bulb, MedicalKit))

class ZTableM3Swap : public ZTable<M3SwapRow> {
    BOOST_DESCRIBE_CLASS(ZTableM3Swap, (ZTable<M3SwapRow>), (), (), ())
};

// What the pieces of a group do with each message. The rows "_notify_neighbor" and "_notify_other_level" say by "true"
// which messages spread.
struct M3MsgRow : ZTableRow {
    static constexpr std::string_view key = "m3_msg";

    std::string Id;
    std::string Empty;
    std::string Three;
    std::string CrossStyle;
    std::string LStyle;
    std::string TStyle;
    std::string FourOneLineV;
    std::string FourOneLineH;
    std::string FiveOneLine;
    std::string Square;
    std::string OtherLevelNotify;
    std::string ObjectLevelErase;
    std::string NeighborNotify;
    std::string Trigger;
    std::string LineErase;
    std::string BombErase;
    std::string SameColorErase;
    std::string SquareErase;
    std::string RocketErase;
    std::string SpadeItemNormal;
    std::string DoubleTap;
    std::string CreateJam;
    std::string SpadeTap;
    std::string BonusTime;
    std::string BoomsetTap;
    std::string EnergyBomb;
    std::string SquareLineH;
    std::string SquareLineV;
    std::string SquareBomb;
    std::string MagicTurnLine;
    std::string MagicTurnBomb;
    std::string MagicTurnSquare;
    std::string CreateSpreadSand;
    std::string CreateGardenSand;
    std::string UniversalGenFlyToTarget;
    std::string UniversalGenCreateElement;

    static constexpr ColumnKey oddKeys[] = {
        {"UniversalGenFlyToTarget", "universal_fly_to_target", "KEY_CREATE_UNIVERSAL_FLY_To_Target"},
        {"UniversalGenCreateElement", "universal_gen_create_element", "KEY_CREATE_UNIVERSAL_GEN_ELEMENT"},
    };
};
BOOST_DESCRIBE_STRUCT(M3MsgRow, (ZTableRow),
                      (Id, Empty, Three, CrossStyle, LStyle, TStyle, FourOneLineV, FourOneLineH, FiveOneLine, Square,
                       OtherLevelNotify, ObjectLevelErase, NeighborNotify, Trigger, LineErase, BombErase,
                       SameColorErase, SquareErase, RocketErase, SpadeItemNormal, DoubleTap, CreateJam, SpadeTap,
                       BonusTime, BoomsetTap, EnergyBomb, SquareLineH, SquareLineV, SquareBomb, MagicTurnLine,
                       MagicTurnBomb, MagicTurnSquare, CreateSpreadSand, CreateGardenSand, UniversalGenFlyToTarget,
                       UniversalGenCreateElement))

class ZTableM3Msg : public ZTable<M3MsgRow> {
    BOOST_DESCRIBE_CLASS(ZTableM3Msg, (ZTable<M3MsgRow>), (), (), ())
};

// The icon of a level target.
struct M3GoalRow : ZTableRow {
    static constexpr std::string_view key = "m3_goal";

    ZLvTarget Id{};
    std::string Name;
    std::string Resource;
    float Scale = 0;
};
BOOST_DESCRIBE_STRUCT(M3GoalRow, (ZTableRow), (Id, Name, Resource, Scale))

class ZTableM3Goal : public ZTable<M3GoalRow> {
    BOOST_DESCRIBE_CLASS(ZTableM3Goal, (ZTable<M3GoalRow>), (), (), ())
};

}  // namespace game
