#include "chat/views/common/Emoji.h"

#include "engine/text/Text.h"
#include "ui/util/Parts.h"

namespace game {

namespace {

EmojiSymbol SymbolOf(const engine::AtlasEntry& entry) {
    return {"[" + entry.name + "]", entry.name};
}

}  // namespace

engine::Texture* EmojiProvider::mainTexture() const {
    throw std::logic_error("EmojiProvider.mainTexture is not implemented");
}

EmojiProvider::Found EmojiProvider::MatchEmoji(std::string_view text, int offset) const {
    if (text.empty() || offset < 0) return std::nullopt;
    return MatchEmoji(text, offset, static_cast<int>(engine::Utf16Length(text)) - offset);
}

bool AtlasEmojiProvider::HasEmojis(std::string_view text) const {
    for (size_t at = text.find('['); at != text.npos; at = text.find('[', at + 1)) {
        if (MatchAt(text.substr(at))) return true;
    }
    return false;
}

EmojiProvider::Found AtlasEmojiProvider::MatchEmoji(std::string_view text, int offset, int length) const {
    const auto match = offset >= 0 && length > 0 ? MatchAt(engine::Utf16Cut(text, offset, length)) : std::nullopt;
    if (!match) return std::nullopt;
    const EmojiSymbol symbol = SymbolOf(*match->entry);
    const auto filter = emojiFilter;
    return !filter || filter(std::string(text), symbol) ? Found(symbol) : std::nullopt;
}

std::vector<EmojiVO> AtlasEmojiProvider::GetAllEmojis() const {
    std::vector<EmojiVO> all;
    for (const engine::AtlasEntry& entry : atlas->entries) all.push_back({SymbolOf(entry)});
    return all;
}

void SwitchEmojiLayer(const engine::Label& label) {
    ShowPart(label.symbolLayer.Get(), label.Text().find("[#") != std::string::npos);
}

}  // namespace game
