#pragma once

#include "config/records/Indexes.h"

#include <mutex>

namespace game {

// Lets all rows with the same text share one parsed object, for the rest of the process. Any thread.
template <class Parsed>
class ParsedTexts {
public:
    // `parse` is called, with the text, only when that is new.
    template <class Parser>
    std::shared_ptr<const Parsed> Get(std::string_view text, Parser parse) {
        const std::lock_guard lock(_mutex);
        if (!_parsed.ContainsKey(text)) _parsed.Set(std::string(text), std::make_shared<const Parsed>(parse(text)));
        return _parsed[text];
    }

private:
    std::mutex _mutex;  // guards _parsed
    ILDictionary<std::string, std::shared_ptr<const Parsed>> _parsed;
};

// The condition texts of technologies and buildings: id to level.
struct MetaCache {
    static inline ParsedTexts<ILDictionary<int, int>> cacheTechConditionMap;
    static inline ParsedTexts<ILDictionary<std::string, int>> cacheBuildingConditionMap;
};

}  // namespace game
