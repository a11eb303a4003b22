/*
 * Turns what a land says about its asset into a sprite name, a template name and an outline flag.
 * The factory holds a single context and rewrites it on each call, so what it returned before
 * changes with the next land.
 */
#include "city/buildings/BuildingSpriteContext.h"

#include "city/model/MapLandVO.h"

namespace game {

void BldSpriteAssetContext::Dispose() {
    ResetDirty();
    _addOutLine = false;
    _spriteName.clear();
    _templateName.clear();
}

void SingleSpriteCtxFactory::Recycle(BldSpriteAssetContext* context) {
    if (context) context->Dispose();
}

Ref<BldSpriteAssetContext> SingleSpriteCtxFactory::Create(MapDisplayData& display) {
    const Ref<MapLandVO> land(display.context().If<MapLandVO>());
    if (!land || land->assetPath.empty()) {
        // Gives up the held context, so a later land with an asset starts from a newly allocated
        // one.
        Dispose();
        return nullptr;
    }

    const std::string& asset = land->assetPath;
    if (asset.find('/') != asset.npos) {
        Create(land->spriteName, asset);
    } else {
        // With the asset "barn" a farm gets the template "CityBuilding/Buildings/barn", while a
        // type without a model gets an empty one.
        Create(asset, HasBuildingModel(land->displayType) ? "CityBuilding/Buildings/" + asset : "");
    }
    CurContext->set_addOutLine(land->addOutLine());
    CurContext->fallBackPath = land->fallBackPath;
    return CurContext;
}

Ref<BldSpriteAssetContext> SingleSpriteCtxFactory::Create(std::string spriteName, std::string templateName) {
    if (!CurContext) CurContext = Allocate();
    CurContext->set_spriteName(std::move(spriteName));
    CurContext->set_templateName(std::move(templateName));
    return CurContext;
}

}  // namespace game
