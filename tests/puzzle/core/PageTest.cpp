#include "../PuzzleFixture.h"
#include "foundation/text/Parse.h"
#include "puzzle/core/board/ZPatternUtil.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/core/level/LevelSketch.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;
using Layer = ZElementLayer;

using PageTest = PuzzleFixture;

TEST_F(PageTest, AFileKeepsTheDefaultsThatItLeavesOut) {
    const auto page = ZEraseMapData::FromText(R"({"width": 2, "height": 2, "levelProperty": {"levelType": 4},
        "cellWeightConfig": {"special1Cells": [{"x": 1, "y": 0}, {"x": 1, "y": 1}], "special2Cells": [{"x": 1, "y": 1}]},
        "layers": [{"layer": "OBJECT", "elements": ["NORMAL_A", "18", "AIR", "NULL"]}]})",
                                              "file");
    EXPECT_EQ(page->limit, 25);
    EXPECT_TRUE(page->levelProperty.isGenNewUnit);
    const auto map = ZEraseMap::Make(*page, nullptr, true);
    EXPECT_EQ(Picture(*map), "~#/a*");
    EXPECT_THAT(
        (std::array{map->GetAutoSelectWeight(0, 0), map->GetAutoSelectWeight(1, 0), map->GetAutoSelectWeight(1, 1)}),
        ElementsAre(10, 1, 0));
}

TEST_F(PageTest, RandomPiecesMakeNoMatchButLeaveAMove) {
    for (int seed = 0; seed < 30; ++seed) {
        Seed(seed * 100);
        const auto map =
            Board("levelProperty.isAutoShuffle = true\ncreator a b d e\nboard\n? ? ? ?\n? a a ?\n? ? ? ?\n? ? ? ?");
        EXPECT_TRUE(ZPatternUtil::FindErasePatterns(*map).empty());
        EXPECT_TRUE(map->HasPossibleMove());
    }
    EXPECT_EQ(Picture(*Board("creator a\nboard\n? ? ?")), "aaa");
}

TEST_F(PageTest, ADamagedLevelIsRefusedWithItsPlace) {
    const auto layers = [](std::string_view layer) {
        return fmt::format(R"({{"width": 2, "height": 1, "layers": [{}]}})", layer);
    };
    const std::pair<std::string, const char*> files[] = {
        {"{", "file, its text: "},
        {R"({"limit": "many"})", "limit"},
        {"{}", "file, layers: there is no layer OBJECT"},
        {R"({"width": 100000})", "can't be 100000 by 9"},
        {layers(R"({"layer": "OBJECT", "elements": ["BOMB"]})"), "layer OBJECT: it needs 2 entries"},
        {layers(R"({"layer": "OBJECT", "elements": ["BOMB", "BOMB"], "eleParams": [""]})"), "it needs 2 entries"},
        {layers(R"({"layer": "OBJECT", "elements": ["BOMB", "bomb"]})"), "layer OBJECT at <1,0>: \"bomb\""},
        {layers(R"({"layer": "OBJECT", "elements": ["999", "BOMB"]})"), "<0,0>: m3_element has no usable row"},
    };
    for (const auto& file : files) {
        EXPECT_THAT([&] { ZEraseMap::Make(*ZEraseMapData::FromText(file.first, "file"), nullptr, true); },
                    ThrowsMessage<LevelError>(HasSubstr(file.second)))
            << file.first;
    }

    const std::pair<const char*, const char*> sketches[] = {
        {"board\na ?", "<1,0>: The level has no creators"},
        {"creator a\nboard\n1", "creator 1 of <0,0> is missing"},
        {"creator a\nboard\n00", "<0,0> is there twice"},
        {"creator a ENERGYBOMB_A\nboard\na", "creators[0]"},
        {"worm 0,0 1,0\nworm 2,0 1,0\nboard\na b d", "two of them end at <1,0>"},
        {"L = LOGGERS 0:0:4:1\nboard\nL .", "direction from 0 to 3"},
        {"L = LOGGERS 0:0:3:2\nboard\nL .", "LOGGERS at <0,0>: it has no size, or lies across"},
        {"V = SAFEBOX_0\nboard\n. #\nV .", "SAFEBOX_0 at <0,0>"},
        {"C = CURTAIN 99999:99999:1:1\nboard\naC", "can't be 99999 by 99999"},
        {"C = CURTAIN 1:1\nboard\naC", "needs 4 fields"},
        {"F = FLAP\nboard\naF", "layer FLAP at <0,0>"},
        {"K = RAINBOW_CAKE 1:2000000000\nboard\n. .\nK .", "too many values"},
        {"U = UNIVERSALGEN1 GOLD:1:1:1:m\nboard\nU", "UNIVERSALGEN1 at <0,0>: m3_element has no usable row"},
        {"B = COLOR_BOX1\nboard\naB", "COLOR_BOX1 at <0,0>: it needs a colour"},
        {"B = COLOR_BOX2 7\nboard\naB", "COLOR_BOX2 at <0,0>: it needs a colour"},
        {"creator JAM_BAG1 ENERGYBOMB_A:0\nboard\na", "creators[0]"},
        {"G = GIFT_BOX1\nboard\nG", "magicBoxCreator"},
    };
    for (const auto& sketch : sketches) {
        EXPECT_THAT([&] { Board(sketch.first); }, ThrowsMessage<LevelError>(HasSubstr(sketch.second))) << sketch.first;
    }
}

TEST_F(PageTest, ASketchTellsItsFaultyLine) {
    for (const char* sketch :
         {"board\na Z", "\ngoal GOLD 3", "\nmoves 3", "\nlimit = x", "\nlimt = 5", "\nZ = ZEBRA", "\nworm 1 2"}) {
        EXPECT_THAT([&] { LevelFileFromSketch(sketch); }, ThrowsMessage<FormatError>(HasSubstr("line 2: "))) << sketch;
    }
}

TEST_F(PageTest, LaterPlaysGetOtherPiecesAndFestivalsTheirCurrency) {
    const auto page = Page(R"(creator a
        difficultyConfig = [{}, {"playCount": 3, "elements": [{"x": 0, "y": 0, "name": "BOMB"}]}, {"playCount": 6, "creators": [{"elements": [{"k": "NORMAL_D", "v": 1}]}], "elements": [{"x": 0, "y": 0, "name": "RANDOM"}]}]
        board
        b ?)");
    const auto extra = ZEraseMapExtraData::Make(*page);
    for (const auto& [plays, board] : {std::pair(0, "ba"), {3, "*a"}, {5, "*a"}, {6, "dd"}}) {
        extra->SetPlayCount(plays);
        EXPECT_EQ(Picture(*ZEraseMap::Make(*page, extra, true)), board) << plays;
    }
    extra->currencyId = 1;
    extra->currencyPercent = 99;
    for (const bool isMainPage : {true, false}) {
        EXPECT_EQ(ZEraseMap::Make(*page, extra, isMainPage)->GetTopElement({1, 0})->IsFestivalCurrency(), isMainPage);
    }
}

TEST_F(PageTest, ACellAllowsWhatAllItsPiecesAllow) {
    const auto map =
        Board("w = WOOD_1\nS = STONE_L1\nj = JAM\nO = FLAP false\nC = CURTAIN 1:1:0:1\nboard\naw Sw aj aO aC");
    const auto flags = [&](int x) {
        const ZEraseCell& cell = *map->GetCell(x, 0);
        return fmt::format("{:d}{:d}{:d}{:d}{:d}", cell.canSwap(), cell.canDrop(), cell.isFrozen(), cell.exploreBlock(),
                           cell.hasJam());
    };
    EXPECT_THAT((std::array{flags(0), flags(1), flags(2), flags(3), flags(4)}),
                ElementsAre("00100", "00110", "11001", "11000", "00000"));
    map->RemoveElement({0, 0}, Layer::WOOD);
    map->RemoveElement({2, 0}, Layer::SAND);
    map->GetCell(4, 0)->UpdateState();
    EXPECT_THAT((std::array{flags(0), flags(2), flags(4)}), ElementsAre("11000", "11001", "01100"));
}

TEST_F(PageTest, AMessageSinksToTheFirstPieceThatCares) {
    const auto map = Board("w = WOOD_1\ni = ICE_1\ns = SAND_L1\nF = FLAP true\nboard\naw awi *i .s aF .");
    const std::tuple<int, const char*, const char*> cases[] = {
        {0, "line_erase", "WOOD_1"},  {1, "line_erase", "ICE_1"}, {2, "double_tap", "NULL"},
        {3, "line_erase", "SAND_L1"}, {4, "line_erase", "NULL"},  {5, "create_jam", "EMPTY"},
        {0, "no_such", "NULL"},
    };
    for (const auto& [x, msg, expected] : cases) {
        const ZEraseElement* target = map->GetCell(x, 0)->MsgTarget(msg);
        EXPECT_EQ(engine::EnumName(target ? target->name() : ZElementName::NONE), expected) << x << msg;
    }
}

TEST_F(PageTest, ALogPointsFromItsAnchorAndGetsShorterAtItsFarEnd) {
    const auto map = Board("L = LOGGERS 0:0:1:2\nboard\n.\n.\nL");
    const Ref<ZEraseElement> log = map->GetTopElement({0, 0});
    EXPECT_THAT(log->GetCoordinates(), ElementsAre(ZCoordinate{0, 2}, ZCoordinate{0, 1}, ZCoordinate{0, 0}));
    map->RemoveSingleElement(log->coordinate(), Layer::OBJECT);
    EXPECT_EQ(Picture(*map), "X/X/.");
    map->RemoveSingleElement(log->coordinate(), Layer::OBJECT);
    EXPECT_EQ(Picture(*map), "././.");
}

TEST_F(PageTest, APieceRemembersItsLastTenMessageGroups) {
    const auto piece = ZEraseElementFactory::Create(ZElementName::BOMB);
    for (uint32_t group = 1; group <= 11; ++group) EXPECT_TRUE(piece->HandleMsg(group));
    EXPECT_FALSE(piece->HandleMsg(2));
    EXPECT_TRUE(piece->HandleMsg(1));
    EXPECT_TRUE(piece->HandleMsg(0) && piece->HandleMsg(0));
}

TEST_F(PageTest, SpecialPiecesReadTheirParameters) {
    using enum ZElementName;
    EXPECT_EQ(ZEraseElementFactory::Create(SAFEBOX_3, "x")->param, "4");
    EXPECT_EQ(ZEraseElementFactory::Create(DISH, "7")->GetCommonValue(ZEraseElement::CommonIntKey::SQUARE), 7);

    const auto cake = RefCast<ZEraseTowelElement>(ZEraseElementFactory::Create(RAINBOW_CAKE, "3:2|1:1"));
    EXPECT_FALSE(cake->Calc(3) || cake->Calc(5));
    EXPECT_THAT(cake->towelList, ElementsAre(1, -1, 3));
    EXPECT_TRUE(!cake->Calc(1) && cake->Calc(3));

    const auto generator =
        RefCast<ZEraseUniversalGenElement>(ZEraseElementFactory::Create(UNIVERSALGEN1, "LINE_H:2:3:5:m"));
    EXPECT_EQ(generator->SetUniversalGenLimit(*generator).param, "LINE_H:2:2:5:m");
    EXPECT_EQ(generator->genCountLimit, 3);
    EXPECT_EQ(generator->ResetUniversalGenLimit(*generator).param, "LINE_H:2:5:5:m");
}

TEST_F(PageTest, APieceMayOutliveItsPage) {
    auto map = Board("H = ROPE_HEAD1\nr = ROPE_BODY\nrope 2 0,0 1,0\nboard\naH br");
    const auto head = RefCast<ZEraseRopeElement>(Ref<ZEraseElement>(map->GetTopElement({0, 0})));
    EXPECT_EQ(head->right->ropeColor, 2);
    EXPECT_EQ(head->GetRopeWithHead().size(), 1);
    map = nullptr;
    EXPECT_FALSE(head->currentCell() || head->right);
    EXPECT_THROW(head->GetRopeWithHead(), std::logic_error);
}

}  // namespace
}  // namespace game
