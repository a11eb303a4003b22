#pragma once

#include "engine/tween/Tween.h"
#include "map/framework/pools/SpritePacks.h"

namespace game {

// A stock of a resource, as a pile of up to twelve sprites.
class ResPileAnim : public Component {
public:
    // Adds pieces, named `resPath`, or fades the topmost away. With `doAnim` a ripple then runs from the bottom to the
    // top. Without a sprite it does nothing.
    void UpdateRes(int pileCount, const std::string& resPath, const SingleSpriteInfo* spriteInfo, bool doAnim);
    void Dispose();  // destroys the pieces

private:
    void AddPiece(const std::string& name, const SingleSpriteInfo& look);
    void FadeTopPiece();
    void PlayPileAnim();

    std::vector<Weak<Transform>> _pieces;  // the bottom one first
    Weak<engine::Tween> _ripple;

    BOOST_DESCRIBE_CLASS(ResPileAnim, (Component), (UpdateRes, Dispose), (), ())
};

}  // namespace game
