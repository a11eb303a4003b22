#pragma once

#include "engine/core/Random.h"
#include "engine/core/math/Rect.h"
#include "engine/core/types/TypeArgument.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "foundation/Engine.h"

namespace engine {
class CanvasImage;
class Raycaster;
class RectTransform;
}  // namespace engine

namespace game {
class DateTime;
class Stream;
namespace QelSDK {
class LoopedCallback;
}
}  // namespace game

namespace game::ZGame {

// Small helpers of the puzzle, most of them for scripts. Their chance is the engine's, not ZEraseRandom. Main thread
// only.
class GameUtils {
public:
    using Text = std::string_view;
    using Type = const engine::TypeArgument&;

    static constexpr float kFloatEpsilon = 1e-6f;
    static constexpr float kFloatApproximateEpsilon = 0.01f;
    static constexpr double kDoubleEpsilon = 1e-8f;
    static constexpr int ONE_MINUTE = 60;
    static constexpr int ONE_HOUR = 3600;

    // Enumerations, lists and numbers: GameUtils.cpp

    // A name or a decimal number; else std::invalid_argument.
    template <class Enum>
    static Enum ParseEnum(Text text, bool ignoreCase = false) {
        return Enum(ParseEnumerator(engine::Enumerators<Enum>(), text, ignoreCase));
    }
    static int ParseEnum(Text enumeration, Text text, bool ignoreCase);
    // Only an exact name.
    template <class Enum>
    static Enum TryParseEnum(Text text, Enum fallback) {
        return engine::EnumValue<Enum>(text).value_or(fallback);
    }
    static int TryParseEnum(Text enumeration, Text text, int fallback);

    // The last index when no weight is hit; -1 without weights.
    static int RandomIndexByWeight(std::span<const int> weights);
    // No item at all is std::out_of_range.
    template <std::ranges::range Items>
    static std::ranges::range_value_t<Items> RandomElement(const Items& items) {
        return items.at(engine::Random::Int(0, int(items.size())));
    }
    static Value RandomElement(const engine::List& list) { return RandomElement(list.items); }
    static Value RandomElementByWeight(const engine::List& list, std::span<const int> weights) {
        return list.items.at(RandomIndexByWeight(weights));
    }
    // Leaves no item in its place.
    template <std::ranges::range Items>
    static void ArrayShuffle(Items& items) {
        for (int i = int(items.size()) - 1; i >= 0; --i) std::swap(items[i], items[engine::Random::Int(0, i)]);
    }
    static void ArrayShuffle(engine::List& list) { ArrayShuffle(list.items); }
    static engine::List& AddRange(engine::List& set, const std::vector<Value>& block);  // those that it lacks
    static std::vector<Value> CollectionToArray(std::vector<Value> collection) { return collection; }
    static std::string ToPrettyString(const engine::Map& map);

    static bool FloatEqual(float a, float b) { return std::abs(a - b) <= kFloatEpsilon; }
    static bool FloatApproximateEqual(float a, float b) { return std::abs(a - b) <= kFloatApproximateEpsilon; }
    static bool DoubleEqual(double a, double b) { return std::abs(a - b) <= kDoubleEpsilon; }
    static bool VectorEqual(Vector3 a, Vector3 b) { return LongestAxis(a - b) <= kFloatEpsilon; }
    static bool VectorApproximateEqual(Vector3 a, Vector3 b) { return LongestAxis(a - b) <= kFloatApproximateEpsilon; }
    static bool NearlyVectorZero(Vector3 vector) { return LongestAxis(vector) < kFloatApproximateEpsilon; }
    static Vector3 ConvertToV3(Vector4 v) { return {v.x, v.y, v.z}; }
    static Vector2 ConvertToV2(Vector3 v) { return {v.x, v.y}; }
    static Vector2 ConvertToXZ(Vector3 v) { return {v.x, v.z}; }
    static Vector2 JitterDir(Vector2 dir, float range) { return (dir + engine::Random::InDisc() * range).Normalised(); }
    static float DistSqVector2(Vector3 a, Vector3 b) { return ConvertToV2(a - b).SquaredLength(); }
    static Quaternion DirToQuat(float x, float y, float addDegrees = 0);
    static Vector3 RotationVecZ(float radians) { return {engine::Cos(radians), engine::Sin(radians), 0}; }
    static Vector2 Rotate(Vector2 vector, float radians);
    // Roughly, from the whole parts.
    static int FastDistance(float xDiff, float zDiff);
    static int FastDistance(Vector3 from, Vector3 to) { return FastDistance(to.x - from.x, to.z - from.z); }
    static float CircBoth(float a, float b, float t, float factor);  // a circular ease in and out
    static Vector3 CalculateCubicBezierPoint(float t, Vector3 start, Vector3 control, Vector3 end);  // a quadratic one

    // The scene: GameUtilsScene.cpp. Searches go depth first, see inactive objects, and leave the parent itself out.

    // A direct child goes before any below; of several by name alone the last, with a type the first.
    static Transform* FindChildRecursive(const Transform& parent, Text name);
    static Component* FindChildRecursiveNameAndType(Type type, const Transform& parent, Text name);
    template <class T>
    static T* FindChildTypeRecursive(const Transform& parent);
    static Component* FindChildTypeRecursive(Type type, const Transform& parent);
    static engine::List& FindChildTypeRecursive(Type type, const Transform& parent, engine::List& all);
    static Component* FindParentType(Type type, const Transform& self);             // or on itself
    static Component* GetComponentInSelfOrChild(Type type, const Transform& self);  // active ones
    static Component* GetOrAddComponent(Type type, SceneObject& object);
    static Component* GetOrAddComponent(Type type, Transform& self) {
        return GetOrAddComponent(type, *self.sceneObject);
    }
    static void RemoveAllChildren(const Transform& parent);
    static void TraverseTransform(Transform& root, const std::function<void(Transform*)>& callback);
    static void SetLayerRecursive(Transform& root, int layer);
    static void SetRenderLayerAndOrder(SceneObject& root, Text layer, int order);
    static void DisableRaycastTargetRecursive(Transform& root);  // but for buttons
    static void SetVisible(Component*, SceneObject& object, bool isVisible) { object.SetActive(isVisible); }
    static int CompareHierarchy(Transform& a, Transform& b);                // below 0 when a comes first
    static void GetParents(const Transform& child, engine::List& parents);  // the nearest first

    static Vector3 GetMeshCenter(const Transform& self);
    static Vector3 GetMeshTop(const Transform& self);
    static engine::Rect GetRelativeBoundRect(const Transform& space, const engine::RectTransform& rect);
    static engine::Rect GetRectInCanvas(const Component& canvas, const engine::RectTransform& rect) {
        return GetRelativeBoundRect(*canvas.transform, rect);
    }
    static bool IsPointerOverUIObject(const engine::Raycaster* raycaster);
    static void SetNativeSizeWithoutUnitScale(engine::CanvasImage& image);

    // A cached or packaged sprite at once, else a download, which a later call for that image supersedes.
    static void OverrideSpriteByURL(Component* owner, engine::CanvasImage* image, std::string url, bool withCache);
    static void ClearImageMap(const Component& image);

    static void PlayParticalSystem(SceneObject& object);
    static void PauseParticalSystem(SceneObject& object);
    static void StopParticalSystem(SceneObject& object);
    static float ParticleSystemLength(SceneObject& root);  // -1 for endless
    static QelSDK::LoopedCallback* ScheduleTimedCallback(SceneObject& object, float interval,
                                                         std::function<bool()> action);

    // Texts, times and packaged files: GameUtilsTexts.cpp

    // They replace what the list held, and skip what is no number.
    static void SplitStringToIds(std::vector<int>& ids, Text text, char separator);
    static void SplitStringToIdArrays(std::vector<std::vector<int>>& lists, Text text, char separator, char left,
                                      char right);
    static std::string JoinIdsToString(const std::vector<int>& ids, char separator);
    static int Bool2Int(bool value) { return value; }
    static bool Int2Bool(int value) { return value != 0; }
    static int CountChar(Text text, char16_t character);
    static std::string CarveEndNum(Text text);  // without the digits at its end
    static bool IsConfigStringNull(Text text);
    static void ParseHost(Text host, std::string& address, int& port);

    static int64_t GetUnixTimeStamp();
    static DateTime GetTimeStamp(int laterBySeconds = 0);
    static std::string GetFormattedTime(int seconds);
    static std::string GetLocalizedTime(int hour, int minute, int second);
    static std::string DurationToHMS(int seconds);
    static std::string DurationToHMSWithDay(int seconds);
    static std::string DurationToHMSOrDay(int seconds);
    static std::string DurationToHMSOrDayHour(int seconds, Text dayHourKey, Text dayKey) {
        return DurationToHMSOrDayHourIfDayLessThan(seconds, 1, dayHourKey, dayKey);
    }
    static std::string DurationToHMSOrDayHourIfDayLessThan(int seconds, int days, Text dayHourKey, Text dayKey);
    static std::string DurationToHMSOrDayUnified(int seconds);

    static std::string ToLocalizedString(const Value& number, Text pattern);
    static std::string Localization(Text code);
    static std::string ColorText(Text text, Colour colour);
    static std::string ColorTextTranslate(Text code, Colour colour) { return ColorText(Localization(code), colour); }
    static std::string ColorSize(Text text, int size);
    static std::string ColorSizeTranslate(Text code, int size) { return ColorSize(Localization(code), size); }
    static void Prompt(Text text);
    static std::string CheckRichTextComplete(Text cutOff);
    static int ConvertExtraToOffByLanguage(int extraInPercent);  // percent off, or in Chinese tenths to pay

    // Places count UTF-16 units. Letter case and look-alikes, such as 0 and o, make no difference.
    static bool SameCharForBadWord(char16_t a, char16_t b);
    static std::vector<int> KMPSearch(Text text, Text pattern);
    static void LongestPrefixSuffix(Text pattern, std::vector<int>& lengths);
    static uint32_t HashString(Text text);
    static int GroupByString(Text text, int groupCount);
    static std::string StackTrace();
    static std::string GetRoomRawImgPathByOriginalPath(Text path);

    static void CopyToDst(Stream& source, Stream& destination, int bufferLength);
    // The second answers from what the first has last listed, by the file's name alone.
    static void GetStreamingAssetNames(Text folder);
    static bool IsFileExistInStreamingAssetsPath(Text file);
    static Bytes ReadFileFromStreamingAssetsPath(Text file);

private:
    static int32_t ParseEnumerator(std::span<const engine::Enumerator> all, Text text, bool ignoreCase);
    static float LongestAxis(Vector3 v) { return std::max({std::abs(v.x), std::abs(v.y), std::abs(v.z)}); }

    BOOST_DESCRIBE_CLASS(
        GameUtils, (),
        (kFloatEpsilon, kFloatApproximateEpsilon, kDoubleEpsilon, ONE_MINUTE, ONE_HOUR,
         (int(Text, Text, bool))ParseEnum, (int(Text, Text, int))TryParseEnum, RandomIndexByWeight,
         (Value(const engine::List&))RandomElement, RandomElementByWeight, (void(engine::List&))ArrayShuffle, AddRange,
         CollectionToArray, ToPrettyString, FloatEqual, FloatApproximateEqual, DoubleEqual, VectorEqual,
         VectorApproximateEqual, NearlyVectorZero, ConvertToV3, ConvertToV2, ConvertToXZ, JitterDir, DistSqVector2,
         DirToQuat, RotationVecZ, Rotate, (int(float, float))FastDistance, (int(Vector3, Vector3))FastDistance,
         CircBoth, CalculateCubicBezierPoint, FindChildRecursive, FindChildRecursiveNameAndType,
         (Component * (Type, const Transform&)) FindChildTypeRecursive,
         (engine::List & (Type, const Transform&, engine::List&)) FindChildTypeRecursive, FindParentType,
         GetComponentInSelfOrChild, (Component * (Type, SceneObject&)) GetOrAddComponent,
         (Component * (Type, Transform&)) GetOrAddComponent, RemoveAllChildren, TraverseTransform, SetLayerRecursive,
         SetRenderLayerAndOrder, DisableRaycastTargetRecursive, SetVisible, CompareHierarchy, GetParents, GetMeshCenter,
         GetMeshTop, GetRelativeBoundRect, GetRectInCanvas, IsPointerOverUIObject, SetNativeSizeWithoutUnitScale,
         OverrideSpriteByURL, ClearImageMap, PlayParticalSystem, PauseParticalSystem, StopParticalSystem,
         ParticleSystemLength, ScheduleTimedCallback, SplitStringToIds, SplitStringToIdArrays, JoinIdsToString,
         Bool2Int, Int2Bool, CountChar, CarveEndNum, IsConfigStringNull, ParseHost, GetUnixTimeStamp, GetTimeStamp,
         GetFormattedTime, GetLocalizedTime, DurationToHMS, DurationToHMSWithDay, DurationToHMSOrDay,
         DurationToHMSOrDayHour, DurationToHMSOrDayHourIfDayLessThan, DurationToHMSOrDayUnified, ToLocalizedString,
         Localization, ColorText, ColorTextTranslate, ColorSize, ColorSizeTranslate, Prompt, CheckRichTextComplete,
         ConvertExtraToOffByLanguage, SameCharForBadWord, KMPSearch, LongestPrefixSuffix, HashString, GroupByString,
         StackTrace, GetRoomRawImgPathByOriginalPath, GetStreamingAssetNames, IsFileExistInStreamingAssetsPath,
         ReadFileFromStreamingAssetsPath),
        (), ())
};

template <class T>
T* GameUtils::FindChildTypeRecursive(const Transform& parent) {
    for (T* found : parent.sceneObject->AllBelow<T>(true)) {
        if (found->transform != &parent) return found;
    }
    return nullptr;
}

}  // namespace game::ZGame
