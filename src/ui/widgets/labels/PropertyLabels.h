/*
 * Gives templates small setters that pass finished texts, sprite names and bar values on to the
 * widgets wired into their fields. The components keep no copy of what they are given, so the
 * widgets hold the only state and a setter can be called again with new values. Parts reached
 * directly through an arrow have to be wired before the first call. Texts arrive ready to show;
 * only RedPoint formats a number itself.
 */
#pragma once

// Components that write a few parts of a template at once. Those written by SetPartText or SetPartSprite may be
// missing.

#include "engine/widgets/controls/ProgressBar.h"
#include "foundation/components/UIStringBuilderNoWrapLabel.h"
#include "foundation/text/NumberText.h"
#include "ui/util/Parts.h"

namespace game {

// A template may leave out either part, and the other is still written.
class PropertyLabel : public Component {
public:
    void SetContent(std::string_view propName, std::string_view propVal) const {
        SetPartText(nameLbl, propName);
        SetPartText(valueLbl, propVal);
    }

    Weak<engine::Label> nameLbl, valueLbl;

    BOOST_DESCRIBE_CLASS(PropertyLabel, (Component), (SetContent, nameLbl, valueLbl), (), ())
};

// Unlike PropertyLabel it writes straight to its labels, so all three must be wired.
class Property2ValLabel : public Component {
public:
    void SetContent(std::string_view propName, std::string_view propVal1, std::string_view propVal2) const {
        nameLbl->SetText(propName);
        valueLbl1->SetText(propVal1);
        valueLbl2->SetText(propVal2);
    }

    Weak<engine::Label> nameLbl, valueLbl1, valueLbl2;

    BOOST_DESCRIBE_CLASS(Property2ValLabel, (Component), (SetContent, nameLbl, valueLbl1, valueLbl2), (), ())
};

class PropertyProgressLabel : public Component {
public:
    void SetContent(std::string_view iconName, std::string_view propVal) const {
        SetPartSprite(icon, iconName);
        SetPartText(valueLbl, propVal);
    }

    // SetContent writes the icon but leaves progressBg as the template has it.
    Weak<engine::SpriteWidget> icon, progressBg;
    Weak<engine::Label> valueLbl;

    BOOST_DESCRIBE_CLASS(PropertyProgressLabel, (Component), (SetContent, icon, progressBg, valueLbl), (), ())
};

class IconPropertyLabel : public Component {
public:
    // A call without originalValue still hands an empty text to originalValueLbl instead of
    // skipping that label.
    void SetContent(std::string_view iconName, std::string_view propName, std::string_view propVal,
                    std::string_view originalValue = {}) const {
        icon->SetSprite(iconName);
        nameLbl->SetText(propName);
        SetPartText(valueLbl, propVal);
        SetPartText(originalValueLbl, originalValue);
    }

    Weak<engine::SpriteWidget> icon;
    Weak<engine::Label> nameLbl, valueLbl, originalValueLbl;
    // Not switched by SetContent, whether or not there is an original value.
    Weak<SceneObject> originalValueBg;

    BOOST_DESCRIBE_CLASS(IconPropertyLabel, (Component),
                         (SetContent, icon, nameLbl, valueLbl, originalValueLbl, originalValueBg), (), ())
};

class IconProperty2ValLabel : public Component {
public:
    using Text = std::string_view;

    void SetContent(Text iconName, Text propName, Text propVal1, Text propVal2) const {
        icon->SetSprite(iconName);
        SetName(propName);
        SetContent(propVal1, propVal2);
    }
    // For a row whose icon and name stay the same; the longer overload ends in this one.
    void SetContent(Text propVal1, Text propVal2) const {
        valueLbl1->SetText(propVal1);
        valueLbl2->SetText(propVal2);
    }
    void SetName(Text propName) const { nameLbl->SetText(propName); }

    Weak<engine::SpriteWidget> icon;
    Weak<engine::Label> nameLbl, valueLbl1, valueLbl2;

    // The casts name one overload each, since SetContent alone would be ambiguous when its address
    // is taken.
    BOOST_DESCRIBE_CLASS(IconProperty2ValLabel, (Component),
                         ((void(Text, Text, Text, Text) const)SetContent, (void(Text, Text) const)SetContent, SetName,
                          icon, nameLbl, valueLbl1, valueLbl2),
                         (), ())
};

class ProgressComponent : public Component {
public:
    // Bar and label are independent: the label shows the caller's text, such as "3/6" beside 0.5,
    // and nothing checks that the two agree.
    void SetVaule(float progress, std::string_view label) const {
        progressBar->SetValue(progress);
        progressLabel->SetText(label);
    }
    // Asks the bar itself, so it also sees a value that was set on the bar directly.
    float GetVaule() const { return progressBar->GetValue(); }

    Weak<engine::ProgressBar> progressBar;
    Weak<engine::Label> progressLabel;

    BOOST_DESCRIBE_CLASS(ProgressComponent, (Component), (SetVaule, GetVaule, progressBar, progressLabel), (), ())
};

class IconProgressComponent : public Component {
public:
    // Here icon is the name of a sprite, while the widget that shows it is progressIcon.
    void SetVaule(std::string_view icon, float progress, std::string_view label) const {
        progressIcon->SetSprite(icon);
        progressBar->SetValue(progress);
        progressLabel->SetText(label);
    }

    Weak<engine::SpriteWidget> progressIcon;
    Weak<engine::ProgressBar> progressBar;
    Weak<engine::Label> progressLabel;

    BOOST_DESCRIBE_CLASS(IconProgressComponent, (Component), (SetVaule, progressIcon, progressBar, progressLabel), (),
                         ())
};

class ProgressWithSBLabelComponent : public Component {
public:
    void SetVaule(float progress, std::string_view label) const {
        progressBar->SetValue(progress);
        // Keep the two calls together: SetString hands over the text, and ApplyTextChange is
        // called on what it returns.
        progressLabel->SetString(label).ApplyTextChange();
    }

    Weak<engine::ProgressBar> progressBar;
    Weak<UIStringBuilderNoWrapLabel> progressLabel;

    BOOST_DESCRIBE_CLASS(ProgressWithSBLabelComponent, (Component), (SetVaule, progressBar, progressLabel), (), ())
};

// A badge with a count, shown from 1 on.
class RedPoint : public Component {
public:
    void SetNumber(int number) const {
        // This switches the component's own object, so the call that shows the badge again has to
        // come from outside it.
        sceneObject->SetActive(number > 0);
        // Written even while the badge is being hidden, so after SetNumber(0) the label no longer
        // carries the old count.
        lblNumber->SetText(FormatNumber(number));
    }

    Weak<engine::Label> lblNumber;

    BOOST_DESCRIBE_CLASS(RedPoint, (Component), (SetNumber, lblNumber), (), ())
};

}  // namespace game
