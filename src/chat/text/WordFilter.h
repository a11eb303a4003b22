#pragma once

#include "collections/Singleton.h"
#include "foundation/Engine.h"

namespace game {

// Masks listed words in what the player sends. Scripts fill the list. Positions and lengths count UTF-16 units.
class WordFilter : public Object, public Singleton<WordFilter> {
public:
    // Texts are matched in lower case, so a word with a capital never matches. The empty word is ignored.
    void AddWord(std::string_view word);
    void Clear() { _groups.clear(); }

    // Where the scan, from `start` on, meets the first character of words, it masks them everywhere, in the order of
    // adding. Then it leaps by their lengths.
    std::string replaceSensitive(std::string_view text, int start) const;

    // Whether the text holds a word whose first character stands between start and length. Here case counts.
    bool isSensitive(std::string_view text, int length, int start) const;
    bool isSensitive(std::string_view, int) const { return false; }

    static std::string make_sensitive(int count) { return std::string(std::max(count, 0), '*'); }

private:
    friend Singleton;
    WordFilter() = default;

    std::span<const std::u16string> GroupOf(char16_t first) const;

    std::unordered_map<char16_t, std::vector<std::u16string>> _groups;

    BOOST_DESCRIBE_CLASS(WordFilter, (Singleton<WordFilter>),
                         (AddWord, Clear, replaceSensitive, (bool(std::string_view, int, int) const)isSensitive,
                          (bool(std::string_view, int) const)isSensitive, make_sensitive),
                         (), ())
};

}  // namespace game
