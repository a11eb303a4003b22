#pragma once

#include "config/records/MetaBase.h"

#include <map>

namespace game {

struct StoryDialogueRoleMeta;

// How a speaker is shown.
enum class StoryMissionTalkAssetType : int32_t { Model, Picture, PlayerHead };
BOOST_DESCRIBE_ENUM(StoryMissionTalkAssetType, Model, Picture, PlayerHead)

enum class CutSceneActType : int32_t {
    DisableMainUIAndInput = 1,
    ShowDialogue,
    CameraMove,
    FogReveal,
    EnableMainUIAndInput,
    UnFogReveal,
    AreaTransparentFog,
    Preserved,
    Preserved1,
    Preserved2,
    Preserved3,
    Preserved4,
    Preserved5,
};
BOOST_DESCRIBE_ENUM(CutSceneActType, DisableMainUIAndInput, ShowDialogue, CameraMove, FogReveal, EnableMainUIAndInput,
                    UnFogReveal, AreaTransparentFog, Preserved, Preserved1, Preserved2, Preserved3, Preserved4,
                    Preserved5)

// The speaker that a row names. It is looked up when it is asked for, and kept once it was found. Any thread.
class SpeakerLink {
public:
    const StoryDialogueRoleMeta* Get() const;

    std::string id;

private:
    mutable std::atomic<const StoryDialogueRoleMeta*> _found = nullptr;
};

// A line of a conversation.
struct StoryDialogueMeta : MetaBase<StoryDialogueMeta> {
    enum class StoryDialogueRoleSide : int32_t { TopLeft = 1, BottomLeft, TopRight, BottonRight };
    BOOST_DESCRIBE_NESTED_ENUM(StoryDialogueRoleSide, TopLeft, BottomLeft, TopRight, BottonRight)

    std::string option, bg, storyRole, title, dialogue, audio;
    int groupID, style, offY, sn;
    float transparency;
    std::vector<std::string> chooseKey;
    std::vector<int> innermapMissionId;

    std::vector<std::string> choseKeys;

    // A line outside the table, which has nothing but its speaker. Main thread only.
    static const StoryDialogueMeta* Make(const std::string& roleMetaId);

    const StoryDialogueRoleMeta* roleMeta() const { return _speaker.Get(); }
    OptionalList<std::string> innermapMissionIds() const { return _innermapMissionIds; }

    // The lines of a conversation. Those of group -1 belong to none.
    static OptionalList<const StoryDialogueMeta*> GetGroupList(int group) { return Indexes().byGroup.Group(group); }
    static bool HasGroup(int group) { return Indexes().byGroup.ContainsKey(group); }

    struct Index {
        Grouped<int, const StoryDialogueMeta*> byGroup;
        std::map<std::string, std::unique_ptr<StoryDialogueMeta>> ofSpeaker;  // those that Make gave
    };
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    SpeakerLink _speaker;
    std::optional<std::vector<std::string>> _innermapMissionIds;
};
DESCRIBE_RECORD(StoryDialogueMeta,
                (option, bg, storyRole, title, dialogue, audio, groupID, style, offY, sn, transparency, chooseKey,
                 innermapMissionId),
                (Make, choseKeys, roleMeta, innermapMissionIds, GetGroupList, HasGroup))

// A speaker.
struct StoryDialogueRoleMeta : MetaBase<StoryDialogueRoleMeta> {
    std::string talkName, talkAsset, talkHead;
    std::optional<std::vector<float>> rolePos, roleScale, tip;
    StoryDialogueMeta::StoryDialogueRoleSide side;
    StoryMissionTalkAssetType talkAssetType;

    bool IsLeftShowRoleDir;
    Vector3 tipPos;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(StoryDialogueRoleMeta, (talkName, talkAsset, talkHead, rolePos, roleScale, tip, side, talkAssetType),
                (IsLeftShowRoleDir, tipPos))

// A step of an illustrated story.
struct StorylineTreeMeta : MetaBase<StorylineTreeMeta> {
    std::string nextSteps, viewTypeArgs, args;
    int groupID, isStartStep, viewType;
};
DESCRIBE_RECORD(StorylineTreeMeta, (nextSteps, viewTypeArgs, args, groupID, isStartStep, viewType), ())

// A page of an illustrated story. `shake` is "strength|duration|delay", `audio` is "name|delay".
struct StorylineViewNormalMeta : MetaBase<StorylineViewNormalMeta> {
    std::string bgName, dialog, dialogName, leftChoice, rightChoice, bottomLines, rewardDes, rewardButton, shake, audio,
        eventCoverId;
    int delaySkip, special;

    std::string npcImage, npcCoorinate, npcZoom, audioName;
    float shakeDuration = -1, shakeDelay, shakeStrength, audioDelay;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(StorylineViewNormalMeta,
                (bgName, dialog, dialogName, leftChoice, rightChoice, bottomLines, rewardDes, rewardButton, shake,
                 audio, eventCoverId, delaySkip, special),
                (npcImage, npcCoorinate, npcZoom, audioName, shakeDuration, shakeDelay, shakeStrength, audioDelay))

// A subtitle, whose `contents` are shown one after the other.
struct SubtitleDetailMeta : MetaBase<SubtitleDetailMeta> {
    std::string text;
    float disapear, perTextTime;

    std::string templateName;
    std::optional<std::vector<std::string>> contents;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(SubtitleDetailMeta, (text, disapear, perTextTime), (templateName, contents))

// A scripted performance: of the inner-map area (type 1) or the chapter (type 2) in `param1`. No table feeds it.
struct PerformMeta : MetaBase<PerformMeta> {
    std::string param1, actionSequence;
    int type;

    std::optional<std::vector<std::string>> actionSeq;

    // The id of the first performance for it.
    static std::optional<std::string> TryGetInnermapPerform(std::string_view innermapId);
    static std::optional<std::string> TryGetChapterPerform(std::string_view chapterId);

    struct Index {
        FirstWins<std::string, const PerformMeta*> byInnermap, byChapter;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(PerformMeta, (param1, actionSequence, type), (actionSeq, TryGetInnermapPerform, TryGetChapterPerform))

// An action of a performance. No table feeds it.
struct PerformActionMeta : MetaBase<PerformActionMeta> {
    std::string param1, param2;
    int nextActionOption;
    float nextActionParam;
    CutSceneActType type;

    int targetX, targetY, intParam2;
    std::optional<std::vector<std::string>> strArrayParam1;
    std::optional<std::vector<float>> fogParams;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(PerformActionMeta, (param1, param2, nextActionOption, nextActionParam, type),
                (targetX, targetY, intParam2, strArrayParam1, fogParams))

}  // namespace game
