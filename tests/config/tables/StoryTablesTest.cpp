#include "config/tables/story/InnermapStoryTables.h"

#include "config/ConfigTypes.h"
#include "config/tables/story/GuideTables.h"
#include "config/tables/story/MissionTables.h"
#include "engine/script/Domain.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/Split.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

// "0(1 2(3))", and a complaint where a child doesn't point back.
std::string Tree(const InnermapStoryNode* node) {
    std::string text = std::to_string(node->index) + (node->finalMission ? "m" + node->finalMission->id : "");
    if (!node->children) return text;
    std::vector<std::string> children;
    for (const InnermapStoryNode* child : *node->children)
        children.push_back(child->parent == node ? Tree(child) : "stray");
    return fmt::format("{}({})", text, fmt::join(children, " "));
}

const std::string storyTables = R"([StoryDialogue_QRV]
    id=1  id=2 innermapMissionId=7|8 chooseKey=a|b  id=3 innermapMissionId=7 chooseKey=a  id=4 innermapMissionId=7 chooseKey=a|b
    [InnermapMission_QRV]
    id=7  id=8
    [InnermapUnlock]
)";

TEST(StoryTables, GroupsLinesIntoConversations) {
    const std::string tables = R"([StoryDialogue_QRV]
        id=1 groupID=7 storyRole=a dialogue=x innermapMissionId=12|13  id=2 groupID=7 dialogue=x
        id=3 groupID=-1 storyRole=b dialogue=x
        [StoryDialogueRole_QRV]
        id=a side=2 tip=1.5|2  id=b side=3 tip=1.5)";
    LoadTables(tables, TableGeneration::First);
    EXPECT_THAT(Ids(*StoryDialogueMeta::GetGroupList(7)), ElementsAre("1"));
    LoadTables(tables);
    EXPECT_THAT(Ids(*StoryDialogueMeta::GetGroupList(7)), ElementsAre("1", "2"));
    EXPECT_FALSE(StoryDialogueMeta::HasGroup(-1));

    const StoryDialogueMeta& line = *StoryDialogueMeta::Get(1);
    EXPECT_THAT(line.innermapMissionIds(), Optional(ElementsAre("12", "13")));
    EXPECT_TRUE(line.roleMeta()->IsLeftShowRoleDir);
    EXPECT_EQ(line.roleMeta()->tipPos, Vector3(1.5f, 2, 0));
    EXPECT_EQ(StoryDialogueMeta::Get(2)->roleMeta(), nullptr);
    const StoryDialogueRoleMeta& other = *StoryDialogueMeta::Make("b")->roleMeta();
    EXPECT_FALSE(other.IsLeftShowRoleDir);
    EXPECT_EQ(other.tipPos, Vector3());
}

TEST(StoryTables, AShortShakeAlsoSkipsTheSound) {
    using Page = std::tuple<float, float, float, std::string, float>;
    const std::pair<std::string, Page> cases[] = {
        {"shake=2|0.5|0.1", {2, 0.5, 0.1f, "", -1}},
        {"shake=2|0.5 audio=voice|1.2", {0, -1, 0, "", 0}},
        {"shake=x|x|1 audio=voice|1.2", {0, 0, 1, "voice", 1.2f}},
        {"audio=voice", {0, -1, 0, "", -1}},
    };
    for (const auto& [cells, expected] : cases) {
        LoadTables("[StorylineViewNormal_QRV]\n id=1 " + cells);
        const StorylineViewNormalMeta& page = *StorylineViewNormalMeta::Get(1);
        EXPECT_EQ(Page(page.shakeStrength, page.shakeDuration, page.shakeDelay, page.audioName, page.audioDelay),
                  expected);
    }
}

TEST(StoryTables, ReadsPerformances) {
    LoadTables(R"([PerformMeta]
        id=a type=1 param1=5  id=b type=1 param1=5  id=c type=2 param1=5
        [PerformActionMeta]
        id=1 type=4 param1=3|4 param2=0.5,2  id=2 type=2 param1=x|y)");

    EXPECT_EQ(PerformMeta::TryGetInnermapPerform("5"), "a");
    EXPECT_EQ(PerformMeta::TryGetChapterPerform("5"), "c");
    EXPECT_EQ(PerformMeta::TryGetChapterPerform("6"), std::nullopt);
    EXPECT_EQ(PerformActionMeta::Get(1)->targetY, 4);
    EXPECT_THAT(PerformActionMeta::Get(1)->fogParams, Optional(ElementsAre(0.5, 2)));
    EXPECT_THAT(PerformActionMeta::Get(2)->strArrayParam1, Optional(ElementsAre("x", "y")));
    EXPECT_THROW(LoadTables("[PerformActionMeta]\n id=1 type=3 param1=3"), std::runtime_error);
}

TEST(StoryTables, BuildsTheTreeOfAnAreaWithMissionsAtItsLeaves) {
    const std::pair<std::string, std::string> cases[] = {
        {"-1|1 0|2 0|3", "0(1(3m7 4m8) 2(5m7))"}, {"-1|2 0|1", "0(1(2m7) 3m8)"},
        {"-1|3 0|1 0|1", "0(1(3m7) 2)"},          {"-1|1 2|1 0|1", "0(2)"},
        {"-1|1 0|1|1 1|1 0|99", "0(3)"},          {"-1|1 -1|1", "1"},
    };
    for (const auto& [cells, tree] : cases) {
        const auto parts = Split(cells, ' ');
        std::string row = fmt::format("id=1 storyDialogueCount={}", parts.size());
        for (int n = 0; const std::string& part : parts) row += fmt::format(" storyDialogueId{}={}", ++n, part);
        LoadTables(storyTables + row);
        EXPECT_EQ(Tree(InnermapUnlockMeta::Get(1)->root), tree) << cells;
    }
}

TEST(StoryTables, NodesTellTheirChoices) {
    SetTexts("k1 = One");
    std::vector<std::string> logged;
    const auto listening = OutputLogger::NewEntry.Add([&](const auto& entry) { logged.push_back(entry.Message); });
    LoadTables(storyTables + R"(id=1 storyDialogueCount=4 taskCompletionDialogue=2 exploreStory=3|4|k1,5|6|k2
        storyDialogueId1=-1|2 storyDialogueId2=0|3 storyDialogueId3=0|4 storyDialogueId4=bad
        id=2 storyDialogueCount=1 taskCompletionDialogue=1 storyDialogueId1=-1|1)");

    const InnermapUnlockMeta& story = *InnermapUnlockMeta::Get(1);
    EXPECT_THAT(story.exploreStoryBubbles, ElementsAre(FieldsAre(3, 4, "One"), FieldsAre(5, 6, "k2")));
    EXPECT_TRUE(story.root->isMissionChoiceNode());
    EXPECT_FALSE(story.root->isExpandDialogue());
    EXPECT_TRUE(story.GetNodeByIndex(1)->isSingleMissionNode());
    EXPECT_FALSE(story.GetNodeByIndex(2)->isSingleMissionNode() || story.GetNodeByIndex(2)->isMissionChoiceNode());
    EXPECT_EQ(story.GetNodeByIndex(3), nullptr);
    EXPECT_THAT(logged, ElementsAre("1 storyDialogueId4 invalid"));
    EXPECT_TRUE(InnermapUnlockMeta::Get(2)->root->isExpandDialogue());

    EXPECT_THAT(LoadTables(storyTables + "id=1 exploreStory=3|4"), ElementsAre(HasSubstr("too few")));
    EXPECT_THROW(LoadTables(storyTables + "id=1 storyDialogueCount=51"), std::runtime_error);
}

TEST(StoryTables, GroupsGuidesAndTheirSteps) {
    for (int load = 0; load < 2; ++load) {
        LoadTables(R"([GuideGroup_QRV]
            id=7 guideGroup=5 isForce=1  id=8 guideGroup=5 isForce=yes
            [GuideSequence_QRV]
            id=10101 OperationType=999  id=10201  id=10102  id=99)");
    }
    EXPECT_EQ(GuideGroupMeta::tutorialGroupIdDic()[5], "7");
    EXPECT_THAT(GuideGroupMeta::Get(7)->ids(), ElementsAre("7", "8"));
    EXPECT_TRUE(GuideGroupMeta::Get(7)->isForce);
    EXPECT_FALSE(GuideGroupMeta::Get(8)->isForce);
    EXPECT_THAT(Ids(*GuideSequenceMeta::GetGroupList(101)), ElementsAre("10101", "10102"));
    EXPECT_EQ(GuideSequenceMeta::Get(10101)->guideType, GuideType::ControlAnimator);
    EXPECT_TRUE(GuideSequenceMeta::HasGroup(0));
    EXPECT_FALSE(GuideSequenceMeta::GetGroupList(103));
}

TEST(StoryTables, ScriptsWalkTreesJudgePopupsAndMakeRecords) {
    LoadDefaultTables();
    AddConfigTypes();
    engine::Domain domain;
    domain.AddListedTypes();
    domain.AddSource("test.as", R"(namespace Test { string Run() {
        const InnermapStoryNode@ choice = InnermapMeta::Get(35).unlockStory().root.children[0];
        const InnermapStoryNode@ leaf = choice.children[1];
        leaf.finalMission.set_targetValue(20);
        string text = leaf.finalMission.title + " " + InnermapMissionMeta::Get(2).targetValue();

        const GamePushMeta@ push = GamePushMeta::TryGetMetasBy(GamePushStrategyType::FirstLogin)[0];
        if (push.strategy.IsStrategyReached(1)) text += " " + cast<GamePushPicture>(push.content).title;

        const IActivityMetaXDayYGroup@ task = ActivityCycleTaskMeta::Get(2);
        text += " " + task.Para1() + " " + ActivityCycleTaskMeta::Get(2).Day();
        if (MissionMeta::Get(1).isMain && !MissionMeta::Get(3).isMain) text += " " + MissionMeta::Get(1).title;

        JumpInfoMeta@ jump = JumpInfoMeta();
        jump.name = " own";
        ActivityListMeta@ activity = ActivityListMeta();
        return text + jump.name + activity.renderType;
    } })");
    domain.Compile();
    EXPECT_EQ(domain.FindClass("Test")->FindStatic("Run", 0).Call(nullptr),
              Value("Train 20 Welcome! 100 1 Build own0"));
}

}  // namespace
}  // namespace game
