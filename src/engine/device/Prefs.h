#pragma once

#include "engine/core/Describe.h"

#include <string>
#include <string_view>

namespace engine {

// Small values by key that outlast the run, in a file of Application::dataFolder; without that folder they last for
// the run only. The file is read at the first use. Any thread.
//
// A preference of another kind than asked for reads as the default.
class Prefs {
public:
    static constexpr std::string_view fileName = "preferences.txt";
    static constexpr std::string_view keyFileName = "private/preferences.key";
    static constexpr std::string_view secretKeySetting = "prefs.secretKey";

    static bool Has(std::string_view key);
    static int GetInt(std::string_view key, int fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    static std::string GetText(std::string_view key, std::string_view fallback = {});

    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string_view value);
    static void Set(std::string_view key, int value) { SetInt(key, value); }
    static void Set(std::string_view key, float value) { SetFloat(key, value); }
    static void Set(std::string_view key, std::string_view value) { SetText(key, value); }

    // Encrypted with a key of two halves: one from the deployment settings, without which SetSecret throws, and a
    // random one of this installation, in a file that only the user can read. A secret that is absent, was tampered
    // with or was written under another key reads as empty.
    static std::string GetSecret(std::string_view key);
    static void SetSecret(std::string_view key, std::string_view text);

    static void Delete(std::string_view key);
    static void DeleteAll();

    // Changes reach the disk here, at a pause, at the end, and by themselves within some seconds, so that a game that
    // is killed loses little. Throws when the file can't be written.
    static void Save();

    // Once a frame: saves on another thread what changed a while ago, logging a failure.
    static void SaveDue();

    // For the engine's end: saves, logging a failure, and forgets all, so that the next use reads the file again.
    static void Close();

private:
    BOOST_DESCRIBE_CLASS(Prefs, (),
                         (Has, GetInt, GetFloat, GetText, SetInt, SetFloat, SetText, Delete, DeleteAll, Save), (), ())
};

}  // namespace engine
