#pragma once

#include "Picture.h"

#include <map>
#include <set>
#include <span>
#include <string>

namespace assets {

// The words "key=a,b" and "flag" of a line. A value that doesn't fit is an exception that names its key.
class Settings {
public:
    explicit Settings(std::span<const std::string> words = {});

    void Inherit(const Settings& defaults);

    bool Has(const std::string& key) const;
    std::string Text(const std::string& key) const;
    std::vector<float> Numbers(const std::string& key) const;
    float Number(const std::string& key, float otherwise) const;
    Vector2 Pair(const std::string& key, Vector2 otherwise) const;  // one number stands for both
    std::vector<Colour> Colours(const std::string& key, Colour otherwise) const;
    Colour OneColour(const std::string& key, Colour otherwise) const { return Colours(key, otherwise).front(); }

    // Throws for a key that nobody has asked for: it is misspelt or misplaced.
    void RefuseOthers() const;

private:
    std::map<std::string, std::string> _values;
    mutable std::set<std::string> _asked;
};

}  // namespace assets
