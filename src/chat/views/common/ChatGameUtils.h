#pragma once

#include "engine/core/types/TypeArgument.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Sequence.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "foundation/Engine.h"

#include <map>

namespace game::Pylon::Chat {

// Odds and ends that scripts know under the chat's name.
class GameUtils {
public:
    static constexpr Vector3 FarPosition{0, 0, 10000};

    // The nearest on the transform or above, but none for a root.
    static Component* GetCompentParent(const engine::TypeArgument& type, const Transform* transform);
    // One of each ancestor that has one, the nearest first.
    static std::vector<Component*> GetCompentsParent(const engine::TypeArgument& type, const Transform& transform);
    static engine::ScrollView* GetScorllParent(const Transform& transform, engine::Movement movement);

    // Depth first, the parent included, and whatever the case. "a/b" is a b at or below an a. `direct` only makes the
    // test of the parent itself exact, and the name no path there.
    static Transform* GetTransformChildByName(Transform* parent, std::string_view name, bool direct = false);

    static int GetLayerMask(int layer) { return static_cast<int>(1u << (layer & 31)); }
    static void ChangeSceneObjectLayer(Transform& transform, int layer);  // of its descendants too
    static void ChangeSceneObjectLayer(Transform& transform, std::string_view layer);

    // Numbers the widgets below from lowest + 1 on, and gives the highest depth.
    static int SetDepthCompents(const Transform* transform, int lowest);
    static void SetActiveFalseByMoveFaraway(SceneObject& object) { object.transform->SetPosition(FarPosition); }
    static Ref<engine::Sequence> ShakingTr(Transform& transform);  // endless

    static std::string CreateRandomPurchaseId(std::string_view userId);
    static std::string GetRandomString(int length, bool digits, bool lower, bool upper, bool punctuation,
                                       std::string_view extra = {});

    // Both pass over elements that are none.
    static std::map<int, int> MergeDictionary(const std::vector<Value>& maps);  // adds up the values of a key
    static std::vector<int> MergeList(const std::vector<Value>& lists);         // each number where it first appears

    // "1:2,3:4". Throws for a piece that isn't two integers.
    static std::map<int, int> SplitString(std::string_view text, char16_t betweenPieces, char16_t inPiece);

    BOOST_DESCRIBE_CLASS(GameUtils, (),
                         (FarPosition, GetCompentParent, GetCompentsParent, GetScorllParent, GetTransformChildByName,
                          GetLayerMask, SetDepthCompents, SetActiveFalseByMoveFaraway, ShakingTr,
                          CreateRandomPurchaseId, GetRandomString, MergeDictionary, MergeList, SplitString,
                          (void(Transform&, int))ChangeSceneObjectLayer,
                          (void(Transform&, std::string_view))ChangeSceneObjectLayer),
                         (), ())
};

}  // namespace game::Pylon::Chat
