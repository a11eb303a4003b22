#include "puzzle/view/board/Checkerboard.h"

#include "engine/core/Log.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "resources/loaders/ZResourceManagerEx.h"
#include "ui/util/Parts.h"

namespace game {

void Checkerboard::OnCreated() {
    const ZEraseMapController* level = ZEraseManager::Instance().eraseController.Get();
    if (!bgSpriteRenderer || !level) return;
    const bool isUnlock = level->mapLevelType() == ZMapLevelType::Unlock;
    bgSpriteRenderer->SetSprite(ZResourceManagerEx::Instance().LoadImageOrRaw(
        isUnlock ? "Match3/RawImage/UnlockGround" : "Match3/RawImage/Ui_new_pata_BG_01"));
}

void Checkerboard::OnEnabled() {
    const ZEraseMapController* level = ZEraseManager::Instance().eraseController.Get();
    if (!level) return engine::Log::Error("ZEraseManager.Instance.eraseController is null");
    ChangeBackground(level->eraseRuntime().mapData().levelProperty.levelBgType);
}

void Checkerboard::OnDestroyed() {
    ZResourceManagerEx::Instance().DestroyRawSpriteTexture(bgSpriteRenderer);
}

void Checkerboard::ChangeBackground(int type) {
    engine::Texture* texture = PartAt(sprites_ground, type);
    auto* renderer = groundImage ? groundImage->Get<engine::Renderer>() : nullptr;
    if (texture && renderer && renderer->OwnMaterial()) renderer->OwnMaterial()->SetMainTexture(texture);
}

}  // namespace game
