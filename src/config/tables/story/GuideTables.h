#pragma once

#include "config/constants/GuideEnums.h"
#include "config/records/MetaBase.h"

namespace game {

// An entry in a group of guides: what starts it, and what follows it.
struct GuideGroupMeta : MetaBase<GuideGroupMeta> {
    std::string triggerPara, nextID, guidePara, startCondition, message, msgParam;
    int guideGroup, initGameSkip, triggerWay, sendServer, abTestTag, isTriggerAgain;

    bool isForce;
    TutorialType tutorialType;
    TutorialTrigger tutorialTrigger;

    // Those of all entries in its group.
    std::span<const std::string> ids() const { return tutorialIdsDic()[guideGroup]; }

    // By group: the id of its first entry, and the ids of all.
    static const FirstWins<int, std::string>& tutorialGroupIdDic() { return Indexes().firstId; }
    static const Grouped<int, std::string>& tutorialIdsDic() { return Indexes().ids; }

    struct Index {
        FirstWins<int, std::string> firstId;
        Grouped<int, std::string> ids;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(GuideGroupMeta,
                (triggerPara, nextID, guidePara, startCondition, message, msgParam, guideGroup, initGameSkip,
                 triggerWay, sendServer, abTestTag, isTriggerAgain),
                (isForce, tutorialType, tutorialTrigger, ids, tutorialGroupIdDic, tutorialIdsDic))

// A step of a guide. The hundreds of its id are its group: 10101 to 10199 form group 101.
struct GuideSequenceMeta : MetaBase<GuideSequenceMeta> {
    std::string targetPara, skipPara, finishPara1, desc, ClickBtnName, OperationPara, OperationPara2, OperationPara3,
        abTestTag, innermapNpcRefreshId, Data_Enter, Data_Finish;
    int finishCondition, FakeClick;
    bool sendServer;
    TutorialTargetType targetType;
    TutorialSequenceSkipType skipType;

    std::string ColliderChild;
    int sequenceGroupID;
    GuideType guideType;
    TutorialSequenceFinishType finishType;
    UIArrowDirection direction;
    TutorialSequnceClickType clickType;

    static OptionalList<const GuideSequenceMeta*> GetGroupList(int group) { return Indexes().byGroup.Group(group); }
    static bool HasGroup(int group) { return Indexes().byGroup.ContainsKey(group); }

    struct Index {
        Grouped<int, const GuideSequenceMeta*> byGroup;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(GuideSequenceMeta,
                (targetPara, skipPara, finishPara1, desc, ClickBtnName, OperationPara, OperationPara2, OperationPara3,
                 abTestTag, innermapNpcRefreshId, Data_Enter, Data_Finish, finishCondition, FakeClick, sendServer,
                 targetType, skipType),
                (ColliderChild, sequenceGroupID, guideType, finishType, direction, clickType, GetGroupList, HasGroup))

// A step of a guide that drives a time line.
struct GuideTimelineMeta : MetaBase<GuideTimelineMeta> {
    std::string name, position, targetPara, ctrBGM;
    int targetType, exitWay, hideNpc, cameraFollow;
    float frame, delayDestroy;

    bool cameraOverride;
    int hasBGM;
    TutorialTimelineType timelineType;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(GuideTimelineMeta,
                (name, position, targetPara, ctrBGM, targetType, exitWay, hideNpc, cameraFollow, frame, delayDestroy),
                (cameraOverride, hasBGM, timelineType))

// When the city's people show a speech bubble. Its id is the number of the bubble's type.
struct BubbleConditionMeta : MetaBase<BubbleConditionMeta> {
    std::string type, icon;
    int displayType, probability, loop, loopWhich;
    float delayMin, delayMax, duration;
};
DESCRIBE_RECORD(BubbleConditionMeta,
                (type, icon, displayType, probability, loop, loopWhich, delayMin, delayMax, duration), ())

}  // namespace game
