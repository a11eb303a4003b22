/*
 * Keeps preferences in Prefs, either under the key as given or under one that OwnKey begins with
 * the current player's id. Floats and ints go to Prefs as numbers. Bools, strings and the 64-bit
 * integers of GetCurInt are stored as text and parsed when read, so an entry that is missing or
 * garbled yields the caller's default.
 */
#include "chat/store/LocalDataManager.h"

#include "chat/records/ChatPlayerData.h"
#include "engine/device/Prefs.h"
#include "foundation/text/Parse.h"

#include <fmt/format.h>

namespace game {
namespace {

using engine::Prefs;

// The suffix keeps a bool apart from a string of the same key: for player 42, SetBool with "mute"
// writes to "42muteBool", SetString to "42mute".
std::string BoolKey(std::string_view key) {
    return fmt::format("{}Bool", key);
}

std::optional<bool> StoredBool(std::string_view key) {
    return TryParse<bool>(Prefs::GetText(BoolKey(key)));
}

}  // namespace

std::string LocalDataManager::OwnKey(std::string_view key) {
    return fmt::format("{}{}", ChatPlayerData::Current().GameUid, key);
}

void LocalDataManager::SetFloat(std::string_view key, float value) {
    Prefs::SetFloat(OwnKey(key), value);
}

float LocalDataManager::GetFloat(std::string_view key) {
    return Prefs::GetFloat(OwnKey(key));
}

void LocalDataManager::SetInt(std::string_view key, int value) {
    Prefs::SetInt(OwnKey(key), value);
}

int LocalDataManager::GetInt(std::string_view key) {
    return Prefs::GetInt(OwnKey(key));
}

void LocalDataManager::SetCurBool(std::string_view key, bool value) {
    Prefs::SetText(BoolKey(key), value ? "True" : "False");
}

bool LocalDataManager::GetCurBool(std::string_view key) {
    return StoredBool(key).value_or(false);
}

// Once the default is stored, a later call with another default still gets the first.
bool LocalDataManager::GetCurBool(std::string_view key, bool defaultValue) {
    if (!StoredBool(key).has_value()) SetCurBool(key, defaultValue);
    return GetCurBool(key);
}

void LocalDataManager::SetCurString(std::string_view key, std::string_view value) {
    Prefs::SetText(key, value);
}

// A stored empty text can't be told from a missing one, so both give the default.
std::string LocalDataManager::GetCurString(std::string_view key, std::string_view defaultValue) {
    const std::string text = Prefs::GetText(key);
    return text.empty() ? std::string(defaultValue) : text;
}

int64_t LocalDataManager::GetCurInt(std::string_view key, int64_t defaultValue) {
    return TryParse<int64_t>(Prefs::GetText(key)).value_or(defaultValue);
}

// Without a player, or while his id is 0, this looks for the plain key: "seen", not "0seen".
bool LocalDataManager::HasKey(std::string_view key, bool withUID) {
    const ChatPlayerData* player = ChatPlayerData::Instance();
    return withUID && player && player->GameUid != 0 ? Prefs::Has(OwnKey(key)) : Prefs::Has(key);
}

void LocalDataManager::ClearData() {
    Prefs::DeleteAll();
}

}  // namespace game
