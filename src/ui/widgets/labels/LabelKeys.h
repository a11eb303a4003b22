#pragma once

// Components that fill labels from the locale, so that templates carry keys instead of texts.

#include "engine/widgets/Label.h"
#include "engine/widgets/controls/Toggle.h"
#include "foundation/Engine.h"

namespace game {

// For the label beside it, from its creation on.
class LabelLanguage : public Component {
public:
    void UpdateText() const;  // after the language or the key has changed
    void refreshUI() const { UpdateText(); }

    std::string LanguageListID;
    Weak<engine::Label> text;

protected:
    void OnCreated() override;

private:
    BOOST_DESCRIBE_CLASS(LabelLanguage, (Component), (UpdateText, refreshUI, LanguageListID, text), (), ())
};

// These two fill their labels when they start. A label without a key keeps its text.
class LabelKeySetter : public Component {
public:
    std::vector<std::string> keys;
    std::vector<Weak<engine::Label>> labels;

protected:
    void OnStarted() override;

private:
    BOOST_DESCRIBE_CLASS(LabelKeySetter, (Component), (keys, labels), (), ())
};

class GuideLanguageLabels : public Component {
public:
    struct GuideLabelParam {
        Weak<engine::Label> label;
        std::string key;

        BOOST_DESCRIBE_CLASS(GuideLabelParam, (), (label, key), (), ())
    };

    std::vector<GuideLabelParam> labels;

protected:
    void OnStarted() override;

private:
    BOOST_DESCRIBE_CLASS(GuideLanguageLabels, (Component), (labels), (), ())
};

// As the artists' tool lists them; the first stands for all.
BOOST_DEFINE_ENUM_CLASS(LanguageInEditor, 全部语言, 中文, 英语, 德语, 西班牙语, 法语, 日语, 荷兰语, 意大利语, 韩语,
                        葡萄牙语, 丹麦语, 芬兰语, 挪威语, 瑞典语, 俄语, 波兰语, 土耳其语, 乌克兰语, 克罗地亚语, 捷克语,
                        希腊语, 希伯来语, 罗马尼亚语, 斯洛伐克语, 泰语, 印度尼西亚, 马来语, 加泰罗尼亚语, 匈牙利语,
                        越南语, 阿拉伯语)

// One option of a list of languages.
class SelectLanguageComponent : public Component {
public:
    // By LanguageInEditor.
    static constexpr std::array<std::string_view, 32> LanguageKeyMap{
        "all", "zh", "en", "de", "es", "fr", "ja", "nl", "it", "kr", "pt", "da", "fi", "nb", "sv", "ru",
        "pl",  "tr", "uk", "hr", "cs", "el", "he", "ro", "sk", "th", "id", "ms", "ca", "hu", "vi", "ar"};

    std::string_view LanguageKey() const { return LanguageKeyMap.at(static_cast<size_t>(language)); }

    LanguageInEditor language{};
    Weak<engine::Toggle> selectToggle;
    Weak<engine::Label> languageNameLabel;

    BOOST_DESCRIBE_CLASS(SelectLanguageComponent, (Component),
                         (LanguageKeyMap, LanguageKey, language, selectToggle, languageNameLabel), (), ())
};

}  // namespace game
