#include "config/tables/story/DialogueTables.h"

#include "config/records/BindTables.h"

namespace game {
namespace {

std::optional<std::string> IdOf(const IMeta* record) {
    return record ? std::optional(record->id) : std::nullopt;
}

}  // namespace

void BindDialogueTables(TableRegistry& tables) {
    tables.Add<StoryMissionTalkAssetType, CutSceneActType, StoryDialogueMeta, StoryDialogueRoleMeta, StorylineTreeMeta,
               StorylineViewNormalMeta, SubtitleDetailMeta, PerformMeta, PerformActionMeta,
               StoryDialogueMeta::StoryDialogueRoleSide>();
}

const StoryDialogueRoleMeta* SpeakerLink::Get() const {
    if (!_found && !id.empty()) _found = StoryDialogueRoleMeta::Get(id);
    return _found;
}

const StoryDialogueMeta* StoryDialogueMeta::Make(const std::string& roleMetaId) {
    std::unique_ptr<StoryDialogueMeta>& line = Indexes().ofSpeaker[roleMetaId];
    if (!line) {
        line = std::make_unique<StoryDialogueMeta>();
        line->_speaker.id = roleMetaId;
    }
    return line.get();
}

void StoryDialogueMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(title);
    choseKeys = chooseKey;
    _speaker.id = storyRole;
    ReadCell(row, "innermapMissionId", _innermapMissionIds);
    if (groupID != -1 && row.Text("storyRole") && row.Text("dialogue")) Indexes().byGroup.Add(groupID, this);
}

void StoryDialogueRoleMeta::UpdatePropertyFrom(const MetaRow&) {
    using enum StoryDialogueMeta::StoryDialogueRoleSide;
    IsLeftShowRoleDir = side == TopLeft || side == BottomLeft;
    if (tip && tip->size() >= 2) tipPos = {(*tip)[0], (*tip)[1], 0};
}

void StorylineViewNormalMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "npcimage", npcImage);
    ReadCell(row, "npccoordinate", npcCoorinate);
    ReadCell(row, "npczoom", npcZoom);

    if (const auto parts = Split(shake, '|'); !parts.empty()) {
        if (parts.size() < 3) return;  // such a page has no sound either
        shakeStrength = ParseOrZero<float>(parts[0]);
        shakeDuration = ParseOrZero<float>(parts[1]);
        shakeDelay = ParseOrZero<float>(parts[2]);
    }

    audioDelay = -1;
    if (const auto parts = Split(audio, '|'); parts.size() >= 2) {
        audioName = parts[0];
        audioDelay = ParseOrZero<float>(parts[1]);
    }
}

void SubtitleDetailMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "prefabName", templateName);
    ReadCell(row, "text", contents);
}

std::optional<std::string> PerformMeta::TryGetInnermapPerform(std::string_view innermapId) {
    return IdOf(Indexes().byInnermap[innermapId]);
}

std::optional<std::string> PerformMeta::TryGetChapterPerform(std::string_view chapterId) {
    return IdOf(Indexes().byChapter[chapterId]);
}

void PerformMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "actionSequence", actionSeq);
    if (param1.empty()) return;
    if (type == 1) Indexes().byInnermap.Add(param1, this);
    if (type == 2) Indexes().byChapter.Add(param1, this);
}

void PerformActionMeta::UpdatePropertyFrom(const MetaRow& row) {
    using enum CutSceneActType;
    if (type == CameraMove || type == FogReveal) std::tie(targetX, targetY) = ParseCell<std::pair<int, int>>(param1);
    if (type == FogReveal) ReadCell(row, "param2", fogParams, ",");
    if (type == ShowDialogue) ReadCell(row, "param1", strArrayParam1);
}

}  // namespace game
