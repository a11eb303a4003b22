#pragma once

#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/view/board/ZEraseGroundView.h"
#include "puzzle/view/elements/ZEraseElementView.h"

#include <map>

namespace game {

// The view of one page, whose middle is its origin. That of its roots is the page's lower left corner.
class ZEraseMapGrid : public Component {
public:
    void Init(const ZEraseMapData& page);
    void InitRoot(int width, int height);
    void FullFillMap(const ZEraseMap& map);     // pieces, special generators and worm holes
    void ReFillElements(const ZEraseMap& map);  // all pieces anew

    // The piece's view, which it gets at its cell unless it has one. Null for no piece, and for a missing template.
    ZEraseElementView* CreateElement(ZEraseElement* piece);
    bool Shows(const ZEraseElement& piece) const;   // it lies on this page
    std::vector<ZEraseElementView*> views() const;  // hidden ones too
    void ReleaseAllElement();

    void SetGroundViewAlpha(float alpha);
    void ShakeBoard();

    int width() const { return _width; }
    int height() const { return _height; }
    ZEraseGroundView& groundView() const { return *_groundView; }
    Transform& elementRoot() const { return Unscaled(*_elementRoot); }
    Transform& effectRoot() const { return Unscaled(*_effectRoot); }

private:
    void OnCreated() override;
    static Transform& Unscaled(Transform& root);
    void CreateElements(const ZEraseMap& map);
    ZEraseSpliceElementLayer* GroundLayerOf(const ZEraseElement& piece);

    int _width = 0, _height = 0;
    Weak<const ZEraseMap> _map;
    Weak<Transform> _elementRoot, _effectRoot, _groundLayerRoot;
    Weak<ZEraseGroundView> _groundView;
    std::map<std::string, Weak<ZEraseSpliceElementLayer>> _groundLayers;  // by template

    BOOST_DESCRIBE_CLASS(ZEraseMapGrid, (Component),
                         (Init, InitRoot, FullFillMap, ReFillElements, CreateElement, views, ReleaseAllElement,
                          SetGroundViewAlpha, ShakeBoard, width, height, groundView, elementRoot, effectRoot),
                         (), ())
};

}  // namespace game
