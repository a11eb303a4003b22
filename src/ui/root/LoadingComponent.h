#pragma once

#include "engine/tween/Tween.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/controls/ProgressBar.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "foundation/Engine.h"

namespace game {

// The loading screen: a bar with its percentage and a text, tips that take turns, and a panel for errors and prompts.
// The launch drives it through PreLoadView. What a missing widget would show is left out.
class LoadingComponent : public Component {
public:
    void SetActive(bool shown);   // with the restart label and the background, wherever they stand
    void StartUpdateInfoLabel();  // only while it is shown

    // From 0 to 1.
    float CurrentProgress() const { return _currentProgress; }
    void SetCurrentProgress(float value);
    void TweenProgressTo(float value);    // by 0.15 a second
    void ClearProgress(float value = 0);  // ends the tween, and sets the bar
    void ResetProgress();

    const std::string& ProgressText() const { return _progressText; }
    void setProgressText(std::string text);

    // OK runs the action, which may be empty. With `hide` it closes the panel too.
    void SetTip(std::string_view text, std::function<void()> action, bool hide);
    void CloseTip(std::string_view text);  // unless another has taken its place
    void PressOk();

    std::string progressLabelKey;        // becomes the text under the bar as soon as the locale has it
    std::function<void()> keFuCallback;  // for the two customer-support buttons
    int infoIndex = 1;                   // of the next tip

    Weak<engine::ProgressBar> progressBar;
    Weak<engine::TextureWidget> bgTex, keFuIcon;
    std::string bgPath;  // the picture of bgTex, which is unloaded whenever the screen goes
    Weak<engine::Label> progressLabel, percentLabel;
    Weak<engine::Label> fullLabel;  // both of those in one
    Weak<engine::Label> infoLabel;
    Weak<engine::Label> restartLabel, versionLabel;  // the scripts fill them

    Weak<engine::Panel> tipPanel;
    Weak<engine::Label> tipContentLabel;
    Weak<engine::TextureWidget> tipOkButton, tipGMButton;

private:
    void OnCreated() override;
    void OnFrame() override;

    void OnOkClick(SceneObject*) { PressOk(); }
    void OnSupportClick(SceneObject*);
    void SetPercentText(std::string text);
    void ShowFullText() const;
    engine::Routine RotateTips();
    void ShowInfo();

    float _currentProgress = 0;
    Ref<engine::Tween> _progressTween;
    std::string _progressText, _percentText;
    engine::RoutineHandle _rotation;
    std::string _infoKey;       // of the text in infoLabel
    uint64_t _infoEdition = 0;  // of the texts that it was taken from
    std::string _tip;
    std::function<void()> _tipAction;
    bool _okHidesTip = false;

    BOOST_DESCRIBE_CLASS(LoadingComponent, (Component),
                         (SetActive, StartUpdateInfoLabel, CurrentProgress, SetCurrentProgress, TweenProgressTo,
                          ClearProgress, ResetProgress, setProgressText, SetTip, progressLabelKey, keFuCallback,
                          infoIndex, progressBar, bgTex, keFuIcon, bgPath, progressLabel, percentLabel, fullLabel,
                          infoLabel, restartLabel, versionLabel, tipPanel, tipContentLabel, tipOkButton, tipGMButton),
                         (), ())
};

}  // namespace game
