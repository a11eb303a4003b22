#pragma once

#include "engine/core/Describe.h"

#include <string>

namespace game {

// Stored preferences, most of them for each player apart: his id stands before the key. The "Cur" forms take the key
// as it is. What is absent or unreadable reads as false, 0 or empty.
class LocalDataManager {
public:
    static void SetBool(std::string_view key, bool value) { SetCurBool(OwnKey(key), value); }
    static bool GetBool(std::string_view key) { return GetCurBool(OwnKey(key)); }
    static bool GetBool(std::string_view key, bool defaultValue) { return GetCurBool(OwnKey(key), defaultValue); }
    static void SetString(std::string_view key, std::string_view value) { SetCurString(OwnKey(key), value); }
    static std::string GetString(std::string_view key) { return GetCurString(OwnKey(key), {}); }
    static void SetFloat(std::string_view key, float value);
    static float GetFloat(std::string_view key);
    static void SetInt(std::string_view key, int value);
    static int GetInt(std::string_view key);

    static void SetCurBool(std::string_view key, bool value);
    static bool GetCurBool(std::string_view key);
    static bool GetCurBool(std::string_view key, bool defaultValue);  // stores the default where it is needed
    static void SetCurString(std::string_view key, std::string_view value);
    static std::string GetCurString(std::string_view key, std::string_view defaultValue);  // also for an empty text
    static void SetCurInt(std::string_view key, int64_t value) { SetCurString(key, std::to_string(value)); }
    static int64_t GetCurInt(std::string_view key, int64_t defaultValue = 0);

    static bool HasKey(std::string_view key, bool withUID);

    // Every preference of the application, not only these.
    static void ClearData();

private:
    static std::string OwnKey(std::string_view key);

    using Key = std::string_view;
    BOOST_DESCRIBE_CLASS(LocalDataManager, (),
                         (SetBool, (bool(Key))GetBool, (bool(Key, bool))GetBool, SetString, GetString, SetFloat,
                          GetFloat, SetInt, GetInt, SetCurBool, (bool(Key))GetCurBool, (bool(Key, bool))GetCurBool,
                          SetCurString, GetCurString, SetCurInt, GetCurInt, HasKey, ClearData),
                         (), ())
};

}  // namespace game
