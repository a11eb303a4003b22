#include "config/tables/settings/SettingReader.h"

namespace game {

const std::string& SettingReader::Text(std::string_view key) {
    _lastKey = key;
    return _rows.properties[key];
}

const std::string& SettingReader::Required(std::string_view key) {
    const std::string& text = Text(key);
    if (text.empty()) throw FormatError("it is missing");
    return text;
}

}  // namespace game
