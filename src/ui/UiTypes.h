#pragma once

namespace game {

void AddUiTypes();

// Its parts, each in a file of its own since listing compiles slowly.
void AddUiRootTypes();
void AddUiViewTypes();
void AddUiControlTypes();
void AddUiInputTypes();
void AddUiTweenTypes();
void AddUiSkinTypes();
void AddUiUtilTypes();
void AddUiListTypes();
void AddUiAnimationTypes();
void AddUiPopupTypes();
void AddUiMenuTypes();
void AddUiParticleTypes();

}  // namespace game
