#include "config/tables/story/InnermapStoryTables.h"

#include "config/records/BindTables.h"
#include "foundation/log/OutputLogger.h"

namespace game {
namespace {

constexpr int mostDialogues = 50;

std::string DialogueColumn(int index) {
    return fmt::format("{}{}", InnermapUnlockMeta::KEY_PREFIX, index + 1);
}

std::span<const std::string> MissionIdsOf(const StoryDialogueMeta* dialogue) {
    const auto ids = dialogue ? dialogue->innermapMissionIds() : std::nullopt;
    return ids.value_or(std::span<const std::string>());
}

}  // namespace

void BindInnermapStoryTables(TableRegistry& tables) {
    tables.Add<InnermapMissionMeta, InnermapUnlockMeta, InnermapNpcRefreshMeta, InnermapStoryNode>();
}

void InnermapMissionMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(title, storyDesc);
    ReadCell(row, "desc", _desc);
    ReadCell(row, "storyRole", _speaker.id);
}

void InnermapStoryNode::AddChild(InnermapStoryNode& child) {
    if (!children) children.emplace();
    const auto isMission = [](const InnermapStoryNode* node) { return node->finalMission != nullptr; };
    const auto place = isMission(&child) ? children->end() : std::ranges::find_if(*children, isMission);
    if (place == children->end()) return children->push_back(&child);

    auto& mission = const_cast<InnermapStoryNode&>(**place);  // it came in here as a changeable one
    *place = &child;
    mission.parent = &child;
    child.AddChild(mission);
}

bool InnermapStoryNode::OffersMissions(int count) const {
    return choiceCount() == count && std::ssize(dialogueMeta->innermapMissionId) == count;
}

const InnermapStoryNode* InnermapUnlockMeta::GetNodeByIndex(int index) const {
    const auto found = _allNodes.find(index);
    return found == _allNodes.end() ? nullptr : &found->second;
}

void InnermapUnlockMeta::UpdatePropertyFrom(const MetaRow& row) {
    if (storyDialogueCount > mostDialogues) {
        throw std::out_of_range(fmt::format("a story has at most {} dialogues", mostDialogues));
    }
    taskCompletionDialogue = row.ReadInt("taskCompletionDialogue") > 0;
    for (int index = 0; index < storyDialogueCount; ++index) {
        _dialogueColValues.push_back(row.ReadString(DialogueColumn(index)));
    }
}

void InnermapUnlockMeta::UpdatePropertyFromPost() {
    exploreStoryBubbles = ParseCell<std::vector<ExploreCompleteStoryBubbleNode>>(exploreStory, ",|");
    for (ExploreCompleteStoryBubbleNode& bubble : exploreStoryBubbles) Translate(bubble.storyText);

    _allNodes.clear();  // a repeated id gives its record a second post step
    int nextMissionIndex = storyDialogueCount;
    for (int index = 0; index < storyDialogueCount; ++index) AddDialogueNode(index, nextMissionIndex);
}

void InnermapUnlockMeta::AddDialogueNode(int index, int& nextMissionIndex) {
    const auto cell = Split(_dialogueColValues[index], '|');
    if (cell.size() != 2) return OutputLogger::Error(fmt::format("{} {} invalid", id, DialogueColumn(index)));

    const int parentIndex = Parse<int>(cell[0]);
    InnermapStoryNode* parent = _allNodes.contains(parentIndex) ? &_allNodes[parentIndex] : nullptr;
    InnermapStoryNode& node = _allNodes[index] = {.index = index,
                                                  .parent = parent,
                                                  .dialogueMeta = StoryDialogueMeta::Get(cell[1]),
                                                  .taskCompletionDialogue = taskCompletionDialogue};

    for (const std::string& missionId : MissionIdsOf(node.dialogueMeta)) {
        const int place = nextMissionIndex++;
        _allNodes[place] = {.index = place, .parent = &node, .finalMission = InnermapMissionMeta::Get(missionId)};
        node.AddChild(_allNodes[place]);
    }
    if (parent) parent->AddChild(node);
    if (parentIndex == -1) root = &node;
}

}  // namespace game
