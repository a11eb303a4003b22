/*
 * Splits words into keys and text, turns the text into numbers or colours on demand, and remembers
 * which keys were asked for. Every reader goes through Has, which does the remembering even for
 * absent keys, so RefuseOthers has to run after the last read.
 */
#include "Settings.h"

#include "Lists.h"

#include <charconv>

namespace assets {

Settings::Settings(std::span<const std::string> words) {
    for (const std::string& word : words) {
        const size_t equals = word.find('=');
        // Only the first "=" splits, so "says=a=b" holds "a=b". A key that comes twice keeps its
        // last value.
        _values[word.substr(0, equals)] = equals == word.npos ? "" : word.substr(equals + 1);
    }
}

void Settings::Inherit(const Settings& defaults) {
    for (const auto& setting : defaults._values) {
        // A key that is already here keeps its own value. One taken from the defaults counts as
        // asked for, so that RefuseOthers doesn't complain of it.
        if (_values.insert(setting).second) _asked.insert(setting.first);
    }
}

bool Settings::Has(const std::string& key) const {
    _asked.insert(key);
    return _values.contains(key);
}

std::string Settings::Text(const std::string& key) const {
    if (!Has(key)) throw std::runtime_error(key + " is missing");
    return _values.at(key);
}

std::vector<float> Settings::Numbers(const std::string& key) const {
    std::vector<float> numbers;
    for (const std::string& part : Split(Text(key), ',')) {
        const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), numbers.emplace_back());
        // The string ends in a zero, so *end is something else when text follows the number, as in
        // "2x". The negated comparison refuses "nan" too.
        if (error != std::errc() || *end || !(std::abs(numbers.back()) < 1e6f)) {
            throw std::runtime_error(key + " takes numbers, not \"" + part + '"');
        }
    }
    return numbers;
}

float Settings::Number(const std::string& key, float otherwise) const {
    return Has(key) ? Numbers(key).front() : otherwise;
}

Vector2 Settings::Pair(const std::string& key, Vector2 otherwise) const {
    return Has(key) ? Vector2{Numbers(key).front(), Numbers(key).back()} : otherwise;
}

std::vector<Colour> Settings::Colours(const std::string& key, Colour otherwise) const {
    if (!Has(key)) return {otherwise};
    std::vector<Colour> colours;
    for (const std::string& part : Split(Text(key), ',')) {
        const std::optional<Colour> colour = engine::ParseColour(part);
        if (!colour) throw std::runtime_error(key + " takes colours, not \"" + part + '"');
        colours.push_back(*colour);
    }
    return colours;
}

void Settings::RefuseOthers() const {
    for (const auto& [key, value] : _values) {
        if (!_asked.contains(key)) throw std::runtime_error('"' + key + "\" means nothing here");
    }
}

}  // namespace assets
