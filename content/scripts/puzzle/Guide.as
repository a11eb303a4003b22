// A tutorial of one step: all is covered but one move, until the player has made it.
namespace Guide {

ZEventListener@ moved;

void Start() {
    const HintMove@ move = PuzzleMode::Level().eraseMap().GetHintMove();
    if (move is null) return;
    ZEraseManager::Instance().SetGuideElement(List = {move.from, move.to});

    ZIntroMask@ mask = ZUIManager::Instance().CreateIntroMaskLayer().Get<ZIntroMask>();
    List lined;
    for (int i = 0; i < move.cos.Count(); i++) lined.Add(AreaOf(move.cos[i]));
    mask.set_InclickableCoordAreas(lined);
    mask.set_CoordAreas(List = {AreaOf(move.from), AreaOf(move.to)});
    mask.TouchableWorldRects = mask.CoordRects();
    ZGame::GameUtils::Prompt("Swap the piece into the line.");

    @moved = GameEvents::EraseLevelOperated::Listen(function(operated) { End(); });
}

Vector4 AreaOf(const ZCoordinate@ cell) { return Vector4(cell.x, cell.y, 1, 1); }

void End() {
    ZEventManager::Instance().RemoveListener(moved);
    ZEraseManager::Instance().SetGuideElement(null);
    World::Destroy(ZUIManager::Instance().introMaskLayer);
}

}
