#pragma once

#include "collections/ILDictionary.h"
#include "engine/core/types/TypeArgument.h"
#include "engine/script/ListReader.h"
#include "foundation/Engine.h"
#include "foundation/text/Split.h"

#include <array>
#include <filesystem>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Camera;
class EngineObject;
class Mesh;
}  // namespace engine

namespace game {

class Stream;
class UIFollowTarget;

// The everyday helpers of tables, screens and scripts. Any thread.
//
// What takes a text apart follows Split.h: an empty text gives an empty result, and a part that is no number throws
// as Parse does. The Get…Value reads never throw.
class CommonUtil {
public:
    using Text = std::string_view;

    // Scripts may change them, though not while other threads parse.
    static inline char16_t colonseparator = ':';
    static inline char16_t commaSeparator = ',';
    static inline char16_t lineSeparator = '|';

    static constexpr int ONE_DAY_SECONDS = 86400;
    static constexpr int ONE_HOUR_SECONDS = 3600;
    static constexpr int ONE_MINUTE_SENONDS = 60;

    static inline int mainThreadId = 0;  // kept for the scripts

    // A quad's corners and triangles, and the same wound the other way.
    static constexpr std::array<Vector2, 4> DEFAULT_UVS = {{{0, 0}, {0, 1}, {1, 1}, {1, 0}}};
    static constexpr std::array<int, 6> DEFAULT_TRIANGLES = {0, 1, 2, 0, 2, 3};
    static constexpr std::array<Vector2, 4> DEFAULT_INVERT_UVS = DEFAULT_UVS;
    static constexpr std::array<int, 6> DEFAULT_INVERT_TRIANGLES = {0, 3, 2, 0, 2, 1};

    // ---- Typed reads of texts. A property that is missing, isn't a text or doesn't parse gives the default.

    static std::optional<std::string> GetStringValue(const engine::Map& properties, Text name);
    static int GetIntValue(const engine::Map& properties, Text name, int defaultVal);
    static int GetIntValue(const engine::Map& properties, Text name, int minVal, int maxVal, int defaultVal);
    static int GetIntValue(Text rawVal, int defaultVal);
    static uint8_t GetByteValue(const engine::Map& properties, Text name);  // default 0
    static int GetShortValue(const engine::Map& properties, Text name);     // default -1
    static int64_t GetLongValue(const engine::Map& properties, Text name);  // default -1
    static int64_t GetLongValue(Text rawVal);
    static double GetDoubleValue(const engine::Map& properties, Text name);  // default 0
    static float GetFloatValue(const engine::Map& properties, Text name, float defaultVal);
    static float GetFloatValue(Text rawVal, float defaultVal);
    static float GetPercentToFloatValue(const engine::Map& properties, Text name, float defaultVal);  // "25%": 0.25
    static bool GetBoolValue(const engine::Map& properties, Text name, bool defaultVal);
    static bool GetBoolValue(Text val, bool defaultVal);
    static bool IsNumeric(Text str);

    // ---- Members of a JSON object, as engine::ValueFromJson gives it

    // T is bool, int32_t, int64_t, uint32_t, std::string, Ref<engine::List>, Ref<engine::Map> or Value. Numbers, truth
    // values and texts convert into each other; null is no number or truth value. What can't convert throws.
    template <class T>
    static std::optional<T> ReadValue(const engine::Map& jo, Text key);  // nothing for a missing member
    template <class T>
    static T ReadValue(const engine::Map& jo, Text key, T defaultValue) {
        return ReadValue<T>(jo, key).value_or(std::move(defaultValue));
    }
    static bool HasValue(const engine::Map& jo, Text key);

    // ---- Lists

    static std::vector<std::string> SplitString(Text text, char16_t separator) { return Split(text, separator); }
    static std::vector<std::string> SplitStrToList(Text text, char16_t separator) { return Split(text, separator); }
    static std::vector<uint8_t> SplitStringToByteArray(Text text, char16_t separator);
    static std::vector<int> SplitStringToIntArray(Text text, char16_t separator);
    static std::vector<int64_t> SplitStringToLongArray(Text text, char16_t separator);
    static std::vector<float> SplitStringToFloatArray(Text text, char16_t separator);
    static std::set<int> SplitStringToIntSet(Text text, char16_t separator);

    // Any other number of parts gives the zero vector.
    static Vector2 SplitStringToVector2(Text text, char16_t separator);
    static Vector3 SplitStringToVector3(Text text, char16_t separator);
    static Vector4 SplitStringToVector4(Text text, char16_t separator);

    // The first skips empty items. The second appends to the list, an empty row for an empty item.
    static std::vector<std::vector<std::string>> ParseAttributeToList(Text text, char16_t betweenItems,
                                                                      char16_t insideItem);
    static void ParseAttributeToList(Text text, char16_t betweenItems, char16_t insideItem,
                                     std::vector<std::vector<int>>& list);

    // On lineSeparator, and the rows on colonseparator.
    static std::vector<std::vector<int>> StrToIntTwoArr(Text str);
    static std::vector<std::vector<float>> StrToFloatTwoArr(Text str);
    static std::vector<std::vector<std::string>> StrToStringTwoArr(Text str);
    static std::vector<int> StrToIntOneArr(Text str, char16_t key = lineSeparator);
    static std::vector<float> StrToFloatOneArr(Text str);
    static std::vector<std::string> StrToStringOneArr(Text str);

    static std::vector<int> ConvertStrArr2IntArr(std::span<const std::string> texts);
    static std::vector<float> ConvertStrArr2FloatArr(std::span<const std::string> texts, float forEmpty);

    // The default beyond the end; std::out_of_range for a negative index.
    template <class T>
    static T SafeGetItem(const std::vector<T>& array, int index, std::type_identity_t<T> defaultValue) {
        return index < std::ssize(array) ? array.at(index) : defaultValue;
    }
    static Value SafeGetItem(const engine::ListReader& list, int index, Value defaultValue) {
        return index < list.Count() ? list.At(index) : defaultValue;
    }

    // ---- Pairs, as ForEachPair reads them. `dict` is emptied first, and keeps the pairs before a failure.

    // Into any map that AddPairs fills. From int to int the last of a repeated key wins; otherwise it throws.
    template <class Map>
    static void ParseToDictionary(Text text, char16_t betweenPairs, char16_t insidePair, Map& dict) {
        constexpr bool intToInt =
            std::same_as<typename Map::key_type, int> && std::same_as<typename Map::mapped_type, int>;
        dict = Map();
        AddPairs(dict, text, betweenPairs, insidePair, intToInt ? RepeatedKey::LastWins : RepeatedKey::Throws);
    }
    static ILDictionary<std::string, std::string> ParseToDictionary(Text text, char16_t betweenPairs,
                                                                    char16_t insidePair);

    // For scripts, whose maps have no types: the keys are "int" or "string", the values ints.
    static void ParseToDictionary(const engine::TypeArgument& keyType, Text text, char16_t betweenPairs,
                                  char16_t insidePair, ILDictionary<Value, int>& dict);

    // A repeated key is logged, and its first value stays.
    template <class Key, class Mapped>
    static void ParseToILDictionary(Text text, char16_t betweenPairs, char16_t insidePair,
                                    ILDictionary<Key, Mapped>& dict) {
        dict.Clear();
        ForEachPair<Key, Mapped>(text, betweenPairs, insidePair,
                                 [&](Key key, Mapped value) { dict.Add(std::move(key), std::move(value)); });
    }
    static void ParseToILDictionary2(Text text, char16_t betweenPairs, char16_t insidePair,
                                     ILDictionary<int, int>& dict);

    // ---- Numbers in texts

    // "1.2.3" is 10203. Without exactly three parts the first gives the greatest int and the second 0. On a part that
    // is no number the first throws, the second logs and gives 0.
    static int ParseApkVersionToNumber(Text version);
    static int GetAppVersionNumber(Text version);

    // What follows the first divider; 0 when nothing does.
    static int GetNumFromStringEnd(Text str, char divider);

    // A footprint "width|height". The empty text is (1, 1), but has no cells. Cells come row by row.
    static Vector2Int GetVector2IntSize(Text size);
    static std::vector<Vector2Int> GetVector2IntArrBySize(Text size);
    static constexpr int mostFootprintCells = 256 * 256;  // more are a std::overflow_error

    // ---- Texts of numbers and of durations in seconds

    static std::string GetUnsignedShortIntString(uint16_t value);
    static std::string GetResourceString(int64_t amount);  // "999", "1.9K", "12.3M", "2B": cut, never rounded up
    static std::string GetResourceString(double amount);
    static std::string GetResourceString(int amount) { return GetResourceString(int64_t{amount}); }
    static std::string GetDiamondString(int64_t amount);    // "1,234,567"
    static std::string FormatFightCapacity(int64_t power);  // "999", "1.50k", "2.35m"
    static std::string GetLevelString(int level);           // "Lv 7"
    static std::string GetRomanNumber(int number);          // empty below 1

    static std::string ParseTimeToString(int64_t duration);      // "01:02:05", or the days
    static std::string ParseTechTimeToString(int64_t duration);  // "01:02:05", or days and hours
    static std::string ParseItemTimeToString(int64_t duration);  // minutes, hours or days

    // Their hook to the translations, which Language fills.
    using Translate = std::string (*)(Text key, std::optional<Text> argument);
    static inline Translate translate = [](Text key, std::optional<Text>) { return std::string(key); };

    // Over UTF-16 units. The share of two empty texts is NaN.
    static int Levenshtein_Distance(Text str1, Text str2);
    static float LevenshteinDistancePercent(Text str1, Text str2);
    static int LowerOfThree(int first, int second, int third) { return std::min({first, second, third}); }

    // Nothing looks at the call stack, so the checks that ask always pass.
    static bool IsInMethodCallStack(Text) { return true; }

    // ---- Bytes, the most significant first

    // std::out_of_range, with nothing written, when they don't all lie inside. Writing returns the place behind them.
    static int WriteInt2BEBytes(std::span<std::byte> bytes, int32_t data, int pos);
    static int WriteShort2BEBytes(std::span<std::byte> bytes, int16_t data, int pos);
    static int32_t ReadIntFromBEBytes(ByteSpan bytes, int pos);
    static int16_t ReadShortFromBEBytes(ByteSpan bytes, int pos);

    // A negative `pos` reads on from where the stream stands. A stream that ends early throws.
    static void WriteInt2BEBytes(Stream& stream, int32_t data);
    static void WriteShort2BEBytes(Stream& stream, int16_t data);
    static int32_t ReadIntFromBEBytes(Stream& stream, int pos);
    static int16_t ReadShortFromBEBytes(Stream& stream, int pos);

    static void MemSet(std::span<std::byte> bytes, uint8_t value);

    // MD5 as "D4-1D-8C-…".
    static std::string GetBytesHash(ByteSpan data);
    static std::string GetStringHash(Text text);

    // ---- Folders. Failures of the file system are thrown.

    // These two mean the folder that the path lies in.
    static bool IsExistsDirectory(const std::filesystem::path& path);
    static void CheckDirectory(const std::filesystem::path& path);

    static void CreateDirectory(const std::filesystem::path& path);
    static void DeleteDir(const std::filesystem::path& path);  // with all in it; a missing one throws

    // ---- Scene objects. Main thread only. One that is null or destroyed is a std::invalid_argument, unless said
    // otherwise.

    static void ResetTransform(Transform* t);  // a missing one is left alone

    // Puts `parent` between t and its parent, in t's pose.
    static void SetParentToCurrentPosition(Transform* t, Transform* parent);

    // On the object itself or the nearest above; null when none has one.
    static Component* FindInParent(Text typeName, SceneObject* go);

    // Depth first: a child's whole subtree comes before the next child. Null when there is none.
    static SceneObject* GetChildByName(SceneObject* container, Text name, bool recursive);
    static Transform* GetChildByName(Transform* container, Text name, bool recursive);

    static std::string GetSceneObjectFullPath(SceneObject* go);   // "UI/Panel/Button"
    static void SetSceneObjectLayer(SceneObject* go, int layer);  // with all below

    // The children are detached at once, and destroyed at the frame's end. A missing container is left alone.
    static void ClearChildren(Transform* container);

    // The view's own follower, added if need be, which then follows the anchor as that camera or else the scene's sees
    // it. With a parent the view is put at its origin.
    static UIFollowTarget* AddFollowComponent(SceneObject& viewObject, Transform* anchor, SceneObject* parent,
                                              engine::Camera* camera3D = nullptr);

    // An active copy of the template from the pooled spawner, which fills the hook. Null when there is no such
    // template.
    static SceneObject* PoolAllocate(Text templatePath, int preAllocateCount, Transform* newParent) {
        return spawnByPath ? spawnByPath(templatePath, preAllocateCount, newParent) : nullptr;
    }
    static inline SceneObject* (*spawnByPath)(Text, int, Transform*) = nullptr;

    // Whether it is null or destroyed. It logs nothing.
    static bool LogIsNull(engine::EngineObject* obj, Text name);

    // What isn't given is that of a quad around the origin. The asset store owns the mesh.
    static engine::Mesh* CreateXYPlaneMesh(float halfW, float halfH, std::optional<std::vector<Vector3>> verts = {},
                                           std::optional<std::vector<Vector2>> uvs = {},
                                           std::optional<std::vector<int>> triangles = {}, bool needNormals = false);

    // Of the touch whose widget event is being handled; throws outside one.
    static Vector3 GetTouchWorldPos();

    static void SetEditorPlaying(bool /*value*/) {}

private:
    using Properties = const engine::Map&;
    BOOST_DESCRIBE_CLASS(
        CommonUtil, (),
        (colonseparator, commaSeparator, lineSeparator, mainThreadId, (bool(Properties, Text, bool))ReadValue,
         (int32_t(Properties, Text, int32_t))ReadValue, (int64_t(Properties, Text, int64_t))ReadValue,
         (std::string(Properties, Text, std::string))ReadValue,
         (Ref<engine::List>(Properties, Text, Ref<engine::List>))ReadValue,
         (Ref<engine::Map>(Properties, Text, Ref<engine::Map>))ReadValue,
         (void(Text, char16_t, char16_t, ILDictionary<std::string, int>&))ParseToILDictionary, CreateXYPlaneMesh,
         GetStringValue, (int(const engine::Map&, Text, int))GetIntValue,
         (int(const engine::Map&, Text, int, int, int))GetIntValue, (int(Text, int))GetIntValue, GetByteValue,
         GetShortValue, (int64_t(const engine::Map&, Text))GetLongValue, (int64_t(Text))GetLongValue, GetDoubleValue,
         (float(const engine::Map&, Text, float))GetFloatValue, (float(Text, float))GetFloatValue,
         GetPercentToFloatValue, (bool(const engine::Map&, Text, bool))GetBoolValue, (bool(Text, bool))GetBoolValue,
         IsNumeric, HasValue, SplitString, SplitStrToList, SplitStringToByteArray, SplitStringToIntArray,
         SplitStringToLongArray, SplitStringToFloatArray, SplitStringToIntSet, SplitStringToVector2,
         SplitStringToVector3, SplitStringToVector4,
         (std::vector<std::vector<std::string>>(Text, char16_t, char16_t))ParseAttributeToList,
         (void(Text, char16_t, char16_t, std::vector<std::vector<int>>&))ParseAttributeToList, StrToIntTwoArr,
         StrToFloatTwoArr, StrToStringTwoArr, StrToIntOneArr, StrToFloatOneArr, StrToStringOneArr, ConvertStrArr2IntArr,
         ConvertStrArr2FloatArr, (Value(const engine::ListReader&, int, Value))SafeGetItem,
         (ILDictionary<std::string, std::string>(Text, char16_t, char16_t))ParseToDictionary,
         (void(const engine::TypeArgument&, Text, char16_t, char16_t, ILDictionary<Value, int>&))ParseToDictionary,
         ParseToILDictionary2, ParseApkVersionToNumber, GetAppVersionNumber, GetNumFromStringEnd, GetVector2IntSize,
         GetVector2IntArrBySize, GetUnsignedShortIntString, (std::string(int64_t))GetResourceString,
         (std::string(double))GetResourceString, GetDiamondString, FormatFightCapacity, GetLevelString, GetRomanNumber,
         ParseTimeToString, ParseTechTimeToString, ParseItemTimeToString, Levenshtein_Distance,
         LevenshteinDistancePercent, LowerOfThree, IsInMethodCallStack, (void(Stream&, int32_t))WriteInt2BEBytes,
         (void(Stream&, int16_t))WriteShort2BEBytes, (int32_t(ByteSpan, int))ReadIntFromBEBytes,
         (int32_t(Stream&, int))ReadIntFromBEBytes, (int16_t(ByteSpan, int))ReadShortFromBEBytes,
         (int16_t(Stream&, int))ReadShortFromBEBytes, GetBytesHash, GetStringHash, IsExistsDirectory, CheckDirectory,
         CreateDirectory, DeleteDir, ResetTransform, SetParentToCurrentPosition, FindInParent,
         (SceneObject * (SceneObject*, Text, bool)) GetChildByName,
         (Transform * (Transform*, Text, bool)) GetChildByName, GetSceneObjectFullPath, SetSceneObjectLayer,
         ClearChildren, AddFollowComponent, PoolAllocate, LogIsNull, GetTouchWorldPos, SetEditorPlaying),
        (), ())
};

}  // namespace game
