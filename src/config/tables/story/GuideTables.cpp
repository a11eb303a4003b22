#include "config/tables/story/GuideTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindGuideTables(TableRegistry& tables) {
    tables.Add<TutorialType, TutorialTrigger, TutorialTargetType, TutorialSequenceSkipType, TutorialSequenceFinishType,
               UIArrowDirection, TutorialSequnceClickType, TutorialTimelineType, GuideType, GuideGroupMeta,
               GuideSequenceMeta, GuideTimelineMeta, BubbleConditionMeta>();
}

void GuideGroupMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "guideType", tutorialType);
    ReadCell(row, "trigger", tutorialTrigger);
    isForce = TryParse<int>(row.ReadString("isForce")) == 1;
    Indexes().firstId.Add(guideGroup, id);
    Indexes().ids.Add(guideGroup, id);
}

void GuideSequenceMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "OperationType", guideType);
    ReadCell(row, "ArrowDirection", direction);
    ReadCell(row, "ClickType", clickType);
    ReadCell(row, "boxcolliderChild", ColliderChild);
    finishType = TutorialSequenceFinishType{finishCondition};
    sequenceGroupID = Parse<int>(id) / 100;
    Indexes().byGroup.Add(sequenceGroupID, this);
}

void GuideTimelineMeta::UpdatePropertyFrom(const MetaRow&) {
    cameraOverride = cameraFollow == 1;
    timelineType = TutorialTimelineType{targetType};
}

}  // namespace game
