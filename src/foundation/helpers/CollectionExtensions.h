#pragma once

#include "foundation/Engine.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// Reads from maps whose keys or kinds are not certain.
class CollectionExtensions {
public:
    // For standard maps. A missing key is logged as an error.
    template <class Dictionary>
    static std::optional<typename Dictionary::mapped_type> TryGetValueWithLog(const Dictionary& dic,
                                                                              const typename Dictionary::key_type& key,
                                                                              std::string_view dicName) {
        if (const auto found = dic.find(key); found != dic.end()) return found->second;
        LogMissingKey(dicName, key);
        return std::nullopt;
    }

    // The default is for an absent key alone. A value that is there is converted: numbers and truth values into each
    // other (halves to even), texts by parsing, none to 0, false or "". What can't be converted throws.
    static int GetIntValue(const engine::Map& dic, std::string_view key, int defaultValue);
    static float GetFloatValue(const engine::Map& dic, std::string_view key, float defaultValue);
    static bool GetBoolValue(const engine::Map& dic, std::string_view key, bool defaultValue);
    static std::string GetStringValue(const engine::Map& dic, std::string_view key, std::string_view defaultValue);
    static Value GetObjectValue(const engine::Map& dic, std::string_view key, const Value& defaultValue);

private:
    static void LogMissingKey(std::string_view dicName, const Value& key);

    BOOST_DESCRIBE_CLASS(CollectionExtensions, (),
                         (GetIntValue, GetFloatValue, GetBoolValue, GetStringValue, GetObjectValue), (), ())
};

class ArrayUtils {
public:
    // l1, then the bonus unless it is a null pointer, then l2.
    template <class T>
    static std::vector<T> ListPlus(std::vector<T> l1, const std::vector<T>& l2, const std::type_identity_t<T>& bonus) {
        if constexpr (requires { *bonus; }) {
            if (bonus) l1.push_back(bonus);
        } else {
            l1.push_back(bonus);
        }
        l1.insert(l1.end(), l2.begin(), l2.end());
        return l1;
    }
};

}  // namespace game
