// The bits of a popup's mode, and the keys of its parameters.
namespace PopupMode { const int Masked = 1, Timed = 2, Animated = 4; }

// What the UI toolkit must be told before the first screen.
namespace UiSetup {

void Run() {
    ScaledLabelSpriteComponent::clickAudio = "ui_click";
    TabComponent::clickAudio = "ui_click";
    Indicator::Instance().templatePath = "UI/Indicator";

    // As in bundles/Bundle_A/UI/Atlas/Icons.art.
    AddSprites("Icon01Atlas", "item_food item_wood item_stone item_iron item_gem item_chest item_ticket item_candle");
    AddSprites("SoldierAtlas", "soldier_archer soldier_guard soldier_rider");
    AddSprites("HeroAtlas", "hero_mage hero_elf hero_ninja");

    ValidationInputComponent::RegisterValidator(PlayerNameInputValidator());
    ValidationGorseInputComponent::RegisterValidator(AllianceAliasInputValidator());
    ValidationGorseInputComponent::RegisterValidator(OvuPasswordValidator());

    InstallPopups();
    RegisterParticleStyles();
    GameMain::OnUpdateEvent.Add(function() {
        Ruskwood::Util::SceneObjectPool2::instance().Tick();
        ResourceReleaseFacade::instance().Tick(false);
        FollowBackKey();
    });
}

// What templates name by its key, from the texts that are loaded now.
void ShowTexts() {
    const List@ labels = UIContainer::uiRoot.sceneObject.AllBelow("LabelLanguage", true);
    for (int i = 0; i < labels.Count(); ++i) {
        LabelLanguage@ label = labels[i];
        label.UpdateText();
    }
}

bool typing;

// The phone's back key closes the topmost dialog. In a text field it only ends the typing.
void FollowBackKey() {
    const bool wasTyping = typing;
    SceneObject@ selected = WidgetEvents::Selected();
    typing = selected !is null && (selected.Get<InputField>() !is null || selected.Get<GorseUIInput>() !is null);
    if (wasTyping || !Input::KeyDown(Key::Escape)) return;
    if (PopupFacade::instance().HasAnyPopup()) PopupFacade::instance().CloseTopView();
    else if (AppLaunch::Instance().MatchManager.isFighting) ZUIManager::Instance().OnBackKey();
}

// Before the engine ends their tweens.
void End() {
    ParticleEffect::ParticleEffectManager::instance().ClearAllAnimation();
    if (PopupFacade::instance() !is null) PopupFacade::instance().Clear();
}

void InstallPopups() {
    List actions = {AddMaskPopupAction(PopupMode::Masked, "UI/Popups/Mask"), AutoHidePopupAction(PopupMode::Timed)};
    PopupFacade::SetPopupImplement(DefaultPopupFacadeImplement(UIContainer::popLayer, actions, PopupMode::Animated, UpdateFacade()));
}

void RegisterParticleStyles() {
    array<ParticleEffect::IParticleAnimation@> styles = {
        EmitFlyToUIParticleAnimation(), EmitAndFlyToUIParticleAnimation(), EmitFlyToPunchUIParticleAnimation(),
        EmitAndFlyToSceneParticleAnimation(), CollectResourceParticleAnimation(), ComplexStraightFlyToUIParticleAnimation(),
        StraightFlyToUIParticleAnimation(), GoUpAndFadeUIParticleAnimation(), GoUpAndShrinkUIParticleAnimation(),
        PunchAndShrinkUIParticleAnimation(), PunchJumpAndFadeUIParticleAnimation(), ShakeAndFadeUIParticleAnimation(),
        ExpandAndShrinkUIParticleAnimation(), ExpandFlyToAAndShrinkToBUIParticleAnimation(),
        ExpandOnCenterAndFlyUIParticleAnimation(), FallDownUIParticleAnimation(), FlowDownUIParticleAnimation()};
    for (uint i = 0; i < styles.length(); ++i) ParticleEffect::ParticleEffectManager::instance().RegisterAnimation(styles[i]);
}

void AddSprites(const string&in atlas, const string&in names) {
    UIAtlasSpriteInfoCollector::instace().AddSpriteInfo(atlas, names.split(" "));
}

}
