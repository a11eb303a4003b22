#include "engine/device/Prefs.h"

#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "engine/device/Seal.h"
#include "engine/time/Clock.h"

#include <fmt/format.h>
#include <charconv>
#include <map>
#include <mutex>
#include <thread>

// The file has one line per preference, so that damage costs no more than the lines it hits:
//     <kind> <key>=<value>
// The kind is one letter; key and value are escaped as in a URL.

namespace engine {
namespace {

enum class Kind : char { Int = 'i', Float = 'f', Text = 't', Secret = 's' };

struct Preference {
    Kind kind;
    std::string value;

    bool operator==(const Preference&) const = default;
};

using Preferences = std::map<std::string, std::shared_ptr<const Preference>, std::less<>>;

struct Store {
    std::filesystem::path file;
    Preferences preferences;
    Preferences news;             // what `written` lacks, so that a save need not hold up others; null: deleted
    std::string installationKey;  // empty until a secret needs it
    bool changed = false;
    std::optional<double> saveDue;  // by Clock::RealNow
    bool unreadable = false;        // the file is there, and must not be written over
};

// Guards store. Recursive, since damage is logged while the file is read, and a log handler may ask for a preference.
std::recursive_mutex storeMutex;
std::optional<Store> store;

constexpr double saveDelay = 1;  // in seconds, for the changes that come together
std::mutex fileMutex;            // taken before storeMutex: no older text may replace a newer one
Preferences written;             // what the file has or is about to get; fileMutex guards it
std::jthread saver;              // the main thread's

bool ParseLine(std::string_view line) {
    const size_t equals = line.find('=');
    if (equals == line.npos || equals < 2 || line[1] != ' ') return false;
    const auto kind = static_cast<Kind>(line[0]);
    if (kind != Kind::Int && kind != Kind::Float && kind != Kind::Text && kind != Kind::Secret) return false;
    store->preferences[Application::UnescapeUrl(line.substr(2, equals - 2))] =
        std::make_shared<Preference>(kind, Application::UnescapeUrl(line.substr(equals + 1)));
    return true;
}

// Returns the number of the first damaged line, or 0. A last line without its end was cut short.
int ParseLines(std::string_view text) {
    int firstDamaged = 0;
    for (int number = 1; !text.empty(); ++number) {
        const size_t end = text.find('\n');
        const bool sound = end != text.npos && ParseLine(text.substr(0, end));
        if (!sound && firstDamaged == 0) firstDamaged = number;
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
    }
    return firstDamaged;
}

void ReadStore() {
    const std::optional<Bytes> bytes = ReadFile(store->file);
    const int damagedLine = bytes ? ParseLines(AsText(*bytes)) : 0;
    if (damagedLine == 0) return;

    const std::string copy = store->file.string() + ".damaged";
    Log::Error(fmt::format("{}: line {} is damaged; a copy is kept as {}", store->file.string(), damagedLine, copy));
    WriteFile(copy, *bytes);
    store->changed = true;
}

// With storeMutex held.
void NoteNews(std::string_view key, std::shared_ptr<const Preference> preference) {
    store->news.insert_or_assign(std::string(key), std::move(preference));
    store->changed = true;
    if (!store->saveDue) store->saveDue = Clock::RealNow() + saveDelay;
}

// With storeMutex held.
Store& OpenStore() {
    if (store) return *store;
    store.emplace();
    if (Application::dataFolder.empty()) return *store;
    store->file = std::filesystem::path(Application::dataFolder) / Prefs::fileName;
    store->unreadable = !Guarded(ReadStore);
    store->news = store->preferences;
    return *store;
}

std::optional<std::string> Find(std::string_view key, Kind kind) {
    const std::lock_guard lock(storeMutex);
    const auto& preferences = OpenStore().preferences;
    const auto found = preferences.find(key);
    if (found == preferences.end() || found->second->kind != kind) return std::nullopt;
    return found->second->value;
}

template <class Number>
Number FindNumber(std::string_view key, Kind kind, Number fallback) {
    const std::string text = Find(key, kind).value_or("");
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : fallback;
}

std::string TextOf(const Preferences& preferences) {
    std::string text;
    for (const auto& [key, preference] : preferences) {
        text += fmt::format("{} {}={}\n", static_cast<char>(preference->kind), Application::EscapeUrl(key),
                            Application::EscapeUrl(preference->value));
    }
    return text;
}

void Put(std::string_view key, Preference preference) {
    const auto made = std::make_shared<const Preference>(std::move(preference));
    const std::lock_guard lock(storeMutex);
    std::shared_ptr<const Preference>& slot = OpenStore().preferences[std::string(key)];
    if (slot && *slot == *made) return;
    slot = made;
    NoteNews(key, made);
}

// The folder is closed to others before the key is in it.
void WriteKeyFile(const std::filesystem::path& file, std::string_view key) {
    namespace fs = std::filesystem;
    fs::create_directories(file.parent_path());
    fs::permissions(file.parent_path(), fs::perms::owner_all);
    WriteFile(file, key);
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write);
}

std::string ReadOrMakeKey(const std::filesystem::path& file) {
    std::string key = ReadTextFile(file).value_or("");
    if (!key.empty()) return key;
    key = RandomKey();
    WriteKeyFile(file, key);
    return key;
}

std::string InstallationKey() {
    const std::lock_guard lock(storeMutex);
    std::string& key = OpenStore().installationKey;
    if (key.empty())
        key = store->file.empty() ? RandomKey() : ReadOrMakeKey(store->file.parent_path() / Prefs::keyFileName);
    return key;
}

}  // namespace

bool Prefs::Has(std::string_view key) {
    const std::lock_guard lock(storeMutex);
    return OpenStore().preferences.contains(key);
}

int Prefs::GetInt(std::string_view key, int fallback) {
    return FindNumber(key, Kind::Int, fallback);
}

float Prefs::GetFloat(std::string_view key, float fallback) {
    return FindNumber(key, Kind::Float, fallback);
}

std::string Prefs::GetText(std::string_view key, std::string_view fallback) {
    return Find(key, Kind::Text).value_or(std::string(fallback));
}

void Prefs::SetInt(std::string_view key, int value) {
    Put(key, {Kind::Int, fmt::to_string(value)});
}

void Prefs::SetFloat(std::string_view key, float value) {
    Put(key, {Kind::Float, fmt::to_string(value)});
}

void Prefs::SetText(std::string_view key, std::string_view value) {
    Put(key, {Kind::Text, std::string(value)});
}

std::string Prefs::GetSecret(std::string_view key) {
    const std::optional<std::string> sealed = Find(key, Kind::Secret);
    if (!sealed) return {};
    std::optional<std::string> text = Unseal(*sealed, Deployment::Get(secretKeySetting) + InstallationKey(), key);
    if (!text) Log::Warning(fmt::format("the stored secret \"{}\" can't be decrypted", key));
    return std::move(text).value_or("");
}

void Prefs::SetSecret(std::string_view key, std::string_view text) {
    Put(key, {Kind::Secret, Seal(text, Deployment::Require(secretKeySetting) + InstallationKey(), key)});
}

void Prefs::Delete(std::string_view key) {
    const std::lock_guard lock(storeMutex);
    if (OpenStore().preferences.erase(std::string(key)) > 0) NoteNews(key, nullptr);
}

void Prefs::DeleteAll() {
    const std::lock_guard lock(storeMutex);
    for (const auto& [key, preference] : std::exchange(OpenStore().preferences, {})) NoteNews(key, nullptr);
}

void Prefs::Save() {
    const std::lock_guard writing(fileMutex);
    std::unique_lock lock(storeMutex);
    if (!store || !store->changed || store->file.empty()) return;
    store->saveDue.reset();  // after a failure the next change tries again
    if (store->unreadable) throw FileError(store->file.string() + " could not be read, so it is not replaced");

    const std::filesystem::path file = store->file;
    const Preferences news = std::exchange(store->news, {});
    store->changed = false;
    lock.unlock();  // the text may be long, and the disk slow
    for (const auto& [key, preference] : news) written.insert_or_assign(key, preference);
    std::erase_if(written, [](const auto& entry) { return !entry.second; });
    try {
        WriteFile(file, TextOf(written));
    } catch (...) {
        lock.lock();
        if (store) store->changed = true;
        throw;
    }
}

void Prefs::SaveDue() {
    {
        const std::unique_lock writing(fileMutex, std::try_to_lock);  // or the frame would wait for a slow disk
        const std::lock_guard lock(storeMutex);
        if (!writing || !store || !store->saveDue || Clock::RealNow() < *store->saveDue) return;
        store->saveDue.reset();
    }
    saver = std::jthread([] { Guarded(Save); });
}

void Prefs::Close() {
    saver = {};
    Guarded(Save);
    const std::scoped_lock locks(fileMutex, storeMutex);
    written.clear();
    store.reset();
}

}  // namespace engine
