#pragma once

#include "puzzle/core/tables/ZTable.h"

namespace game {

// A booster. Those whose id begins with "in" stand in the level's bar.
struct BoosterRow : ZTableRow {
    static constexpr std::string_view key = "booster";

    std::string Id;
    std::string Name;
    int Order = 0;  // in the bar
    int UnlockLevel = 0;
    int UnlockNum = 0;
    std::string Title;
    std::string Desc;
    std::string UseDesc;
    std::string Resource;  // the path of its icon
    std::string ResourcePck;
    std::string UnlockResource;
    int BuyAble = 0;
    int BuyNum = 0;
    int BuyPrice = 0;
    int BuyPriceS = 0;

    static constexpr std::string_view unreadKeys[] = {"resource_sub_1", "resource_sub_2"};
};
BOOST_DESCRIBE_STRUCT(BoosterRow, (ZTableRow),
                      (Id, Name, Order, UnlockLevel, UnlockNum, Title, Desc, UseDesc, Resource, ResourcePck,
                       UnlockResource, BuyAble, BuyNum, BuyPrice, BuyPriceS))

class ZTableBooster : public ZTable<BoosterRow> {
    BOOST_DESCRIBE_CLASS(ZTableBooster, (ZTable<BoosterRow>), (), (), ())
};

// The clips of a wind effect, by direction.
struct WindAnimRow : ZTableRow {
    static constexpr std::string_view key = "m3_wind_anim";

    std::string Id;
    std::string NONE;
    std::string LEFT;
    std::string RIGHT;
    std::string TOP;
    std::string BOTTOM;

    static constexpr ColumnKey oddKeys[] = {
        {"NONE", "NONE"}, {"LEFT", "LEFT"}, {"RIGHT", "RIGHT"}, {"TOP", "TOP"}, {"BOTTOM", "BOTTOM"}};
};
BOOST_DESCRIBE_STRUCT(WindAnimRow, (ZTableRow), (Id, NONE, LEFT, RIGHT, TOP, BOTTOM))

class ZTable_WindAnim : public ZTable<WindAnimRow> {
    BOOST_DESCRIBE_CLASS(ZTable_WindAnim, (ZTable<WindAnimRow>), (), (), ())
};

// A word of praise for a long chain.
struct M3PraiseRow : ZTableRow {
    static constexpr std::string_view key = "m3_praise";

    int Id = 0;
    std::string Name;
    int MatchRound = 0;
    std::string AniRes;
};
BOOST_DESCRIBE_STRUCT(M3PraiseRow, (ZTableRow), (Id, Name, MatchRound, AniRes))

class ZTableM3Praise : public ZTable<M3PraiseRow> {
    BOOST_DESCRIBE_CLASS(ZTableM3Praise, (ZTable<M3PraiseRow>), (), (), ())
};

}  // namespace game
