#include "chat/views/common/ChatGameUtils.h"

#include "config/time/TimeUtils.h"
#include "engine/core/types/Shape.h"
#include "engine/scene/Layers.h"
#include "engine/text/Text.h"
#include "engine/tween/TransformTween.h"
#include "engine/widgets/Widget.h"
#include "foundation/text/Parse.h"
#include "foundation/text/Split.h"

#include <fmt/format.h>

#include <random>

namespace game::Pylon::Chat {

namespace {

Component* OwnComponent(const engine::TypeArgument& type, const Transform& transform) {
    for (Component* component : transform.sceneObject->All<Component>()) {
        if (type.IsInstance(*component)) return component;
    }
    return nullptr;
}

Transform* FindNamed(Transform* parent, std::string_view upperName) {
    if (!parent || engine::ToUpper(parent->sceneObject->name) == upperName) return parent;
    for (Transform* child : parent->Children()) {
        if (Transform* found = FindNamed(child, upperName)) return found;
    }
    return nullptr;
}

}  // namespace

Component* GameUtils::GetCompentParent(const engine::TypeArgument& type, const Transform* transform) {
    if (!transform || !transform->Parent()) return nullptr;
    for (; transform; transform = transform->Parent()) {
        Component* found = transform->sceneObject->ActiveInHierarchy() ? OwnComponent(type, *transform) : nullptr;
        if (found) return found;
    }
    return nullptr;
}

std::vector<Component*> GameUtils::GetCompentsParent(const engine::TypeArgument& type, const Transform& transform) {
    std::vector<Component*> all;
    for (const Transform* above = transform.Parent(); above; above = above->Parent()) {
        if (Component* found = OwnComponent(type, *above)) all.push_back(found);
    }
    return all;
}

engine::ScrollView* GameUtils::GetScorllParent(const Transform& transform, engine::Movement movement) {
    if (!transform.Parent()) return nullptr;
    for (engine::ScrollView* view : transform.sceneObject->AllAbove<engine::ScrollView>()) {
        if (view->movement == movement) return view;
    }
    return nullptr;
}

Transform* GameUtils::GetTransformChildByName(Transform* parent, std::string_view name, bool direct) {
    if (!parent || name.empty()) return nullptr;
    if (!direct) {
        for (const std::string& part : Split(engine::ToUpper(name), '/')) parent = FindNamed(parent, part);
        return parent;
    }
    if (parent->sceneObject->name == name) return parent;
    for (Transform* child : parent->Children()) {
        if (Transform* found = GetTransformChildByName(child, name)) return found;
    }
    return nullptr;
}

void GameUtils::ChangeSceneObjectLayer(Transform& transform, int layer) {
    if (layer < 0 || layer >= engine::Layers::Count)
        throw std::out_of_range(fmt::format("there is no layer {}", layer));
    for (Transform* each : transform.sceneObject->AllBelow<Transform>(true)) each->sceneObject->layer = layer;
}

void GameUtils::ChangeSceneObjectLayer(Transform& transform, std::string_view layer) {
    ChangeSceneObjectLayer(transform, engine::Layers::Find(layer));
}

int GameUtils::SetDepthCompents(const Transform* transform, int lowest) {
    if (!transform) return lowest;
    for (engine::Widget* widget : transform->sceneObject->AllBelow<engine::Widget>(true)) {
        widget->depth = lowest += lowest < INT_MAX;
    }
    return lowest;
}

Ref<engine::Sequence> GameUtils::ShakingTr(Transform& transform) {
    constexpr std::pair<float, float> swings[] = {{-8, 0.04f}, {8, 0.08f},  {-8, 0.08f},
                                                  {8, 0.08f},  {-8, 0.08f}, {0, 0.04f}};
    const auto sequence = engine::Sequence::Make();
    for (const auto& [degrees, seconds] : swings) {
        sequence->Append(engine::TransformTween::RotateLocal(transform, {0, 0, degrees}, seconds));
    }
    sequence->AppendInterval(2)->Loops(-1)->Target(&transform);
    return sequence;
}

std::string GameUtils::CreateRandomPurchaseId(std::string_view userId) {
    return fmt::format("{}{}{}", userId, TimeUtils::GetCurrentTimeSec(), GetRandomString(6, true, true, true, false));
}

std::string GameUtils::GetRandomString(int length, bool digits, bool lower, bool upper, bool punctuation,
                                       std::string_view extra) {
    std::u16string alphabet = engine::ToUtf16(extra);
    if (digits) alphabet += u"0123456789";
    if (lower) alphabet += u"abcdefghijklmnopqrstuvwxyz";
    if (upper) alphabet += u"ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    if (punctuation) alphabet += uR"(!"#$%&'()*+,-./:;<=>?@[\]^_`{|}~)";
    if (length <= 0) return {};
    if (alphabet.empty()) throw std::invalid_argument("GetRandomString has no characters to draw from");

    std::random_device chance;  // nobody may guess a purchase's id
    std::uniform_int_distribution<size_t> place(0, alphabet.size() - 1);
    std::u16string drawn(length, u' ');
    for (char16_t& unit : drawn) unit = alphabet[place(chance)];
    return engine::FromUtf16(drawn);
}

std::map<int, int> GameUtils::MergeDictionary(const std::vector<Value>& maps) {
    std::map<int, int> sums;
    for (const Value& map : maps) {
        if (map.IsNone()) continue;
        for (const auto& [key, value] : engine::FromValue<std::map<int, int>>(map)) {
            sums[key] = static_cast<int>(static_cast<unsigned>(sums[key]) + static_cast<unsigned>(value));
        }
    }
    return sums;
}

std::vector<int> GameUtils::MergeList(const std::vector<Value>& lists) {
    std::vector<int> merged;
    for (const Value& list : lists) {
        if (list.IsNone()) continue;
        for (const int number : engine::FromValue<std::vector<int>>(list)) {
            if (std::ranges::find(merged, number) == merged.end()) merged.push_back(number);
        }
    }
    return merged;
}

std::map<int, int> GameUtils::SplitString(std::string_view text, char16_t betweenPieces, char16_t inPiece) {
    std::map<int, int> pairs;
    for (const std::string& piece : Split(text, betweenPieces)) {
        const std::vector<std::string> fields = Split(piece, inPiece);
        pairs[Parse<int>(fields.at(0))] = Parse<int>(fields.size() == 2 ? fields[1] : "");
    }
    return pairs;
}

}  // namespace game::Pylon::Chat
