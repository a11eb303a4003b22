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
}

void AddSprites(const string&in atlas, const string&in names) {
    UIAtlasSpriteInfoCollector::instace().AddSpriteInfo(atlas, names.split(" "));
}

}
