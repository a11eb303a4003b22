#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/text/SymbolSource.h"
#include "foundation/Engine.h"

namespace game {

// A code in a text, and the sprite that stands for it.
struct EmojiSymbol {
    std::string sequence, spriteName;
};
BOOST_DESCRIBE_STRUCT(EmojiSymbol, (), (sequence, spriteName))

struct EmojiVO {
    EmojiSymbol symbol;
};
BOOST_DESCRIBE_STRUCT(EmojiVO, (), (symbol))

// Knows the emoji of the labels that name it as their `symbols`. Offsets and lengths count UTF-16 units.
class EmojiProvider : public engine::SymbolSource {
public:
    using Found = std::optional<EmojiSymbol>;

    virtual engine::Texture* mainTexture() const;  // this one throws
    virtual bool HasEmojis(std::string_view text) const = 0;
    virtual Found MatchEmoji(std::string_view text, int offset, int length) const = 0;
    Found MatchEmoji(std::string_view text, int offset) const;
    virtual std::vector<EmojiVO> GetAllEmojis() const = 0;

    std::function<bool(std::string, EmojiSymbol)> emojiFilter;  // may refuse what MatchEmoji has found

    BOOST_DESCRIBE_CLASS(EmojiProvider, (engine::SymbolSource),
                         (mainTexture, HasEmojis, GetAllEmojis, emojiFilter,
                          (Found(std::string_view, int, int) const)MatchEmoji,
                          (Found(std::string_view, int) const)MatchEmoji),
                         (), ())
};

// Each sprite of its atlas is an emoji, written as "[#003]".
class AtlasEmojiProvider : public EmojiProvider {
public:
    using EmojiProvider::MatchEmoji;

    engine::Texture* mainTexture() const override { return atlas->MainTexture(); }
    bool HasEmojis(std::string_view text) const override;
    Found MatchEmoji(std::string_view text, int offset, int length) const override;
    std::vector<EmojiVO> GetAllEmojis() const override;

    BOOST_DESCRIBE_CLASS(AtlasEmojiProvider, (EmojiProvider), (), (), ())
};

// Switches the label's emoji layer, if it has one, on exactly when its text holds a code.
void SwitchEmojiLayer(const engine::Label& label);

// The same for scripts.
class EmojiManager : public Component {
public:
    static inline Weak<EmojiManager> instance;  // the one created last

    void ProcessEmoji(const engine::Label& label) const { SwitchEmojiLayer(label); }

    // Stored only.
    Weak<engine::Atlas> atlas;
    bool init = false;
    int spaceCount = 6;
    int faceWH = 22;

protected:
    void OnCreated() override { instance = this; }

private:
    BOOST_DESCRIBE_CLASS(EmojiManager, (Component), (instance, ProcessEmoji, atlas, init, spaceCount, faceWH), (), ())
};

}  // namespace game
