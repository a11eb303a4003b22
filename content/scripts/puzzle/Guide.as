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
    Show(mask.transform.Find("hand"), mask.CoordRects()[0], mask.CoordRects()[1]);
    ZGame::GameUtils::Prompt(Language::GetContent("puzzle_guide"));
    Log::Info("The guide shows a move");

    @moved = GameEvents::EraseLevelOperated::Listen(function(operated) { End(); });
}

// Drags a hand from the one to the other, again and again.
void Show(Transform@ hand, const Rect&in from, const Rect&in to) {
    hand.SetLocalPosition(MiddleOf(from));
    TransformTween::MoveLocal(hand, MiddleOf(to), 0.9f).Ease(EaseKind::InOutSine).Loops(-1);
}

Vector3 MiddleOf(const Rect&in area) { return Vector3(area.x + area.width / 2, area.y + area.height / 2, 0); }

Vector4 AreaOf(const ZCoordinate@ cell) { return Vector4(cell.x, cell.y, 1, 1); }

void End() {
    ZEventManager::Instance().RemoveListener(moved);
    ZEraseManager::Instance().SetGuideElement(null);
    World::Destroy(ZUIManager::Instance().introMaskLayer);
}

}
