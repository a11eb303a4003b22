#pragma once

#include "config/constants/MissionType.h"
#include "config/records/MetaBase.h"
#include "config/tables/parts/SmallRecords.h"
#include "config/tables/story/DialogueTables.h"

#include <map>

namespace game {

// A mission that ends a branch of an inner-map area's story.
struct InnermapMissionMeta : MetaBase<InnermapMissionMeta> {
    std::string title, para1, para2, icon, unlockInnermapId, unlockdialogue, reward, storyDesc;
    MissionType type;

    std::string _desc;

    const StoryDialogueRoleMeta* roleMeta() const { return _speaker.Get(); }

    // No column: scripts note it here. Main thread only.
    int64_t targetValue() const { return _targetValue; }
    void set_targetValue(int64_t value) const { _targetValue = value; }

    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    SpeakerLink _speaker;
    mutable int64_t _targetValue;
};
DESCRIBE_RECORD(InnermapMissionMeta,
                (title, para1, para2, icon, unlockInnermapId, unlockdialogue, reward, storyDesc, type),
                (_desc, roleMeta, targetValue, set_targetValue))

// A node in the tree of an area's story: a dialogue, or the mission at the end of a branch.
struct InnermapStoryNode {
    int index = 0;
    const InnermapStoryNode* parent = nullptr;
    std::optional<std::vector<const InnermapStoryNode*>> children;
    const StoryDialogueMeta* dialogueMeta = nullptr;
    const InnermapMissionMeta* finalMission = nullptr;
    bool taskCompletionDialogue = false;

    int childCount() const { return children ? static_cast<int>(children->size()) : 0; }
    int choiceCount() const { return dialogueMeta ? static_cast<int>(dialogueMeta->choseKeys.size()) : 0; }
    bool isSingleMissionNode() const { return OffersMissions(1); }
    bool isMissionChoiceNode() const { return OffersMissions(2); }
    bool isExpandDialogue() const { return taskCompletionDialogue && childCount() == 0; }

    // Missions stay at the leaves: a dialogue takes the place of the first mission, and gets that as its own child.
    void AddChild(InnermapStoryNode& child);

private:
    bool OffersMissions(int count) const;
};
BOOST_DESCRIBE_STRUCT(InnermapStoryNode, (),
                      (index, parent, children, dialogueMeta, finalMission, taskCompletionDialogue, childCount,
                       choiceCount, isSingleMissionNode, isMissionChoiceNode, isExpandDialogue))

// The story that unlocks an inner-map area. Its columns storyDialogueId1, 2 … hold "parent's index|dialogue id"; the
// root's parent is -1, and a cell that names a later one stays an orphan.
struct InnermapUnlockMeta : MetaBase<InnermapUnlockMeta> {
    static constexpr std::string_view KEY_PREFIX = "storyDialogueId";

    std::string exploreStory;
    int storyDialogueCount;

    bool taskCompletionDialogue;
    std::vector<ExploreCompleteStoryBubbleNode> exploreStoryBubbles;
    const InnermapStoryNode* root;

    // The dialogues are numbered like their cells from 0, the missions on from there. Null where there is none.
    const InnermapStoryNode* GetNodeByIndex(int index) const;

    void UpdatePropertyFrom(const MetaRow& row) override;
    void UpdatePropertyFromPost() override;

private:
    void AddDialogueNode(int index, int& nextMissionIndex);

    std::vector<std::string> _dialogueColValues;
    std::map<int, InnermapStoryNode> _allNodes;  // they point at each other, so they must not move
};
DESCRIBE_RECORD(InnermapUnlockMeta, (exploreStory, storyDialogueCount),
                (taskCompletionDialogue, exploreStoryBubbles, root, GetNodeByIndex))

// When and where groups of NPCs appear on the inner map.
struct InnermapNpcRefreshMeta : MetaBase<InnermapNpcRefreshMeta> {
    std::string numberGroup, npcGroup, locationParam, model;
    int isTest, level, refreshConditionType, conditionParam, locationType;
};
DESCRIBE_RECORD(InnermapNpcRefreshMeta,
                (numberGroup, npcGroup, locationParam, model, isTest, level, refreshConditionType, conditionParam,
                 locationType),
                ())

}  // namespace game
