#include "puzzle/view/board/ZEraseMapBoard.h"

#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "engine/tween/Sequence.h"
#include "engine/widgets/Panel.h"
#include "foundation/events/ZEventManager.h"
#include "platform/audio/AudioFacade.h"
#include "puzzle/events/AudioEvents.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"
#include "puzzle/view/effects/ZEraseTweenExtension.h"

namespace game {
namespace {

constexpr float pageDistance = ZEraseDefine::mapWidthInPixel + ZEraseDefine::GRID_MAP_GAP;

void PlayPageSound() {
    ZEventManager::Instance().Send(GameEvents::PlaySound::Create("m_multiple_page", 1, {}, false));
    AudioFacade::PlayAudioByMetaMusicName("m_multiple_page", 0, {}, 0);
}

}  // namespace

ZEraseMapBoard::ZEraseMapBoard() = default;
ZEraseMapBoard::~ZEraseMapBoard() = default;

void ZEraseMapBoard::OnCreated() {
    _content = transform->Find("content");
    if (const Transform* bg = transform->Find("BgMask/Bg"))
        _background = bg->sceneObject->Get<engine::SpriteRenderer>();
    _animPlayer = sceneObject->Get<ZAnimationPlayer>();
    _dropDriver = sceneObject->Get<ZEraseDropDriver>();
    _input = sceneObject->FirstBelow<ZEraseInputBoard>();
    _mapGrids = {sceneObject->FirstBelow<ZEraseMapGrid>()};
    _prefinedAnim = MakeRef<ZPredefinedAnim>(this);
}

ZPredefinedAnim& ZEraseMapBoard::prefinedAnim() const {
    if (!_prefinedAnim) throw std::logic_error("The board has never been active");
    return *_prefinedAnim;
}

void ZEraseMapBoard::InitMap(const std::vector<Ref<ZEraseMapData>>& pages) {
    if (pages.empty() || std::ranges::count(pages, Ref<ZEraseMapData>()) > 0)
        throw LevelError("A board needs its pages");
    ZEraseMapGrid& first = *_mapGrids.at(0);
    if (first.width() > 0) throw std::logic_error("The board has its pages already");

    for (size_t page = 1; page < pages.size(); ++page) {
        SceneObject* copy = engine::World::Copy(*first.sceneObject, first.transform->Parent());
        _mapGrids.emplace_back(copy->Get<ZEraseMapGrid>())->Init(*pages[page]);
    }
    first.Init(*pages[0]);
    SetCurrentPage(0);
}

void ZEraseMapBoard::FullFillMap(const std::vector<Ref<ZEraseMap>>& pages) {
    for (size_t page = 0; page < pages.size(); ++page) {
        if (pages[page]) _mapGrids.at(page)->FullFillMap(*pages[page]);
    }
}

void ZEraseMapBoard::ReleaseAllPages() {
    for (ZEraseMapGrid* grid : _mapGrids) {
        if (grid) grid->ReleaseAllElement();
    }
}

void ZEraseMapBoard::FixBoardIntoRect(Vector3 centre, int width, int height) {
    const engine::Camera& camera = ZEraseInputBoard::BoardCamera();
    const Vector3 middle = camera.ToScreen(centre);
    const Vector2 half{float(width / 2), float(height / 2)};
    const Vector3 low = camera.ToWorld({middle.x - half.x, middle.y - half.y, 1});
    const Vector3 high = camera.ToWorld({middle.x + half.x, middle.y + half.y, 1});

    _contentScale =
        std::min((high.y - low.y) / ZEraseDefine::mapHeightInPixel, (high.x - low.x) / ZEraseDefine::mapWidthInPixel);
    const Vector2 shown = camera.PixelRect().Size();  // without a notch
    const float pixelsPerUnit = std::min(shown.x / 1080, shown.y / 1920);
    _content->SetLocalScale(Vector3::One() * (_contentScale * pixelsPerUnit));
    SetBgSize();
    _content->SetPosition({(low.x + high.x) / 2, (low.y + high.y) / 2, _content->Position().z});
    _contentBasePos = _content->LocalPosition();
}

void ZEraseMapBoard::SetBgSize() {
    const float width = _background ? _background->WorldBounds().extents.x * 2 : 0;
    if (width <= 0) return;
    const engine::Camera& camera = ZEraseInputBoard::BoardCamera();
    Vector3 scale = _background->transform->LocalScale() * (2 * camera.size * camera.Aspect() / width);
    const ZEraseMapController* level = ZEraseManager::Instance().eraseController.Get();
    if (level && level->mapLevelType() == ZMapLevelType::NORMAL) scale += Vector3{0.15f, 0.15f, 0};
    _background->transform->SetLocalScale(scale);
}

void ZEraseMapBoard::SetOrderLayer(int orderLayer, engine::Panel* topPanel) {
    if (orderLayer < 1) return;
    const Weak<engine::SortingGroup> group = sceneObject->GetOrAdd<engine::SortingGroup>();
    group->sortingOrder = orderLayer;
    if (!topPanel) return;
    _topPanelMoved = topPanel->onRenderQueueChanged.Add([group, topPanel] {
        if (group) group->sortingOrder = topPanel->startingRenderQueue + 1;
    });
}

void ZEraseMapBoard::SetCurrentPage(int page) {
    const ZEraseMapGrid* shown = _mapGrids.at(page);
    _currentPage = page;
    for (const Weak<ZEraseMapGrid>& grid : _mapGrids) {
        grid->sceneObject->SetActive(grid.Get() == shown);
        grid->transform->SetLocalPosition({});
    }
    _input->Init(currentMapGrid().width(), currentMapGrid().height());
}

// By the scale that the content really has, which contentScale is only on a screen of 1080 by 1920.
float ZEraseMapBoard::PageStep() const {
    return _content->LocalScale().x * pageDistance;
}

void ZEraseMapBoard::MoveToPage(int page, std::function<void()> callback) {
    if (page == _currentPage) return;
    const ZEraseMapGrid& next = *_mapGrids.at(page);
    currentMapGrid().transform->SetLocalPosition({-pageDistance, 0, 0});
    next.transform->SetLocalPosition({});
    next.sceneObject->SetActive(true);
    _currentPage = page;
    _isMoving = true;

    _content->SetLocalPosition(_contentBasePos + Vector3{PageStep(), 0, 0});
    SlideTo(0, 1)->Ease(engine::EaseKind::OutSine)->OnComplete(ArrivalAt(page, std::move(callback)));
    PlayPageSound();
}

void ZEraseMapBoard::Wander(std::function<void()> callback) {
    const int pages = int(_mapGrids.size());
    for (int page = 0; page < pages; ++page) {
        _mapGrids[page]->sceneObject->SetActive(true);
        _mapGrids[page]->transform->SetLocalPosition({page * pageDistance, 0, 0});
    }
    _isMoving = true;
    engine::Sequence::Make()
        ->AppendInterval(1)
        ->AppendCall(PlayPageSound)
        ->Append(SlideTo(-PageStep() * (pages - 1), pages * 0.7f))
        ->AppendInterval(0.2f)
        ->AppendCall(PlayPageSound)
        ->Append(SlideTo(0, pages * 0.7f))
        ->Target(this)
        ->OnComplete(ArrivalAt(0, std::move(callback)));
}

Ref<engine::Tween> ZEraseMapBoard::SlideTo(float offset, float seconds) const {
    return ZEraseTweenExtension::DOLocalMove(*_content, {_contentBasePos.x + offset, _contentBasePos.y}, seconds);
}

std::function<void()> ZEraseMapBoard::ArrivalAt(int page, std::function<void()> callback) {
    return [self = Weak<ZEraseMapBoard>(this), page, callback] {
        self->SetCurrentPage(page);
        self->_isMoving = false;
        if (callback) callback();
    };
}

// What grows as a page ends has its moment when the next one is shown already.
ZEraseElementView* ZEraseMapBoard::CreateElement(ZEraseElement* piece) {
    const auto own = std::ranges::find_if(
        _mapGrids, [piece](const Weak<ZEraseMapGrid>& grid) { return piece && grid && grid->Shows(*piece); });
    return (own == _mapGrids.end() ? currentMapGrid() : **own).CreateElement(piece);
}

SceneObject* ZEraseMapBoard::GetSpecialCreator(ZCoordinate cell) const {
    return currentMapGrid().groundView().GetSpecialCreator(cell);
}

Vector2 ZEraseMapBoard::Coordinate2Pos(float x, float y) {
    return Vector2{x + 0.5f, y + 0.5f} * ZEraseDefine::CELL_SIZE;
}

Vector3 ZEraseMapBoard::Coordinate2WordPos(float x, float y) const {
    return currentMapGrid().elementRoot().ToWorld(engine::ToVector3(Coordinate2Pos(x, y)));
}

Vector3 ZEraseMapBoard::World2Local(Vector3 world) const {
    return currentMapGrid().elementRoot().ToLocal(world);
}

bool ZEraseMapBoard::IsWorldPosOnBoard(Vector3 world) const {
    constexpr float rounding = 0.01f;
    const Vector3 at = World2Local(world);
    const Vector2 centre = GetMapBoardCenter();
    return std::abs(at.x - centre.x) <= centre.x + rounding && std::abs(at.y - centre.y) <= centre.y + rounding;
}

std::array<Vector3, 4> ZEraseMapBoard::GetMapBoardRect() const {
    const float right = currentMapGrid().width() - 0.5f, top = currentMapGrid().height() - 0.5f;
    return {Coordinate2WordPos(-0.5f, -0.5f), Coordinate2WordPos(-0.5f, top), Coordinate2WordPos(right, top),
            Coordinate2WordPos(right, -0.5f)};
}

Vector2 ZEraseMapBoard::GetMapBoardCenter() const {
    return Vector2{float(currentMapGrid().width()), float(currentMapGrid().height())} * (ZEraseDefine::CELL_SIZE / 2);
}

}  // namespace game
