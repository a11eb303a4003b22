#pragma once

#include "../level/LevelFixture.h"
#include "engine/render/Camera.h"
#include "puzzle/flow/level/BoardScreen.h"
#include "puzzle/view/board/ZEraseMapBoard.h"
#include "puzzle/view/pools/ZEraseElementPool.h"

#include <set>

namespace game {

// Levels with their board on a screen of 1080 by 1920.
class BoardViewFixture : public LevelFixture {
protected:
    BoardViewFixture() {
        auto* camera = engine::World::Create("UICamera")->Add<engine::Camera>();
        camera->orthographic = true;
        camera->size = 1;
        camera->nearClip = -10;
        engine::World::FindFirst<ZEraseLogic>()->makeScreen = [](ZEraseRuntimeData&) { return MakeRef<BoardScreen>(); };
    }

    // With a goal that is never reached.
    void Start(std::vector<std::string> sketches) {
        for (std::string& sketch : sketches) {
            sketch.insert(0,
                          sketch.find("board\n") == sketch.npos ? "goal NORMAL_F 99\nboard\n" : "goal NORMAL_F 99\n");
        }
        LevelFixture::Start(sketches);
    }

    static ZEraseMapBoard& TheBoard() { return *Level().eraseMapBoard(); }
    static ZEraseElementPool& Pool() { return ZEraseElementPool::Instance(); }

    static ZEraseElement& PieceAt(ZCoordinate cell, ZElementLayer layer = ZElementLayer::OBJECT) {
        return *Weak(Level().eraseMap()->GetElement(cell, layer));
    }
    template <class View = ZEraseElementView>
    static View& ViewAt(ZCoordinate cell, ZElementLayer layer = ZElementLayer::OBJECT) {
        return *Weak(ZEraseElementView::Of<View>(PieceAt(cell, layer)));
    }

    static Vector2 Pixel(float x, float y) {
        const Vector3 at = ZEraseInputBoard::BoardCamera().ToScreen(TheBoard().Coordinate2WordPos(x, y));
        return {at.x, at.y};
    }

    // Empty when each piece of the current page has one view, whole and at its cell, and the page has no other.
    static std::string FaultOfViews() {
        std::string fault;
        std::set<const ZEraseElementView*> shown;
        ForEachSlot(*Level().eraseMap(), [&](const ZEraseCell&, ZElementLayer, const ZEraseElement& piece) {
            const ZEraseElementView* view = ZEraseElementView::Of(piece);
            shown.insert(view);
            if (const std::string wrong = FaultOf(view, piece); !wrong.empty()) {
                fault =
                    fmt::format("{} at {} {}", engine::EnumName(piece.name()), piece.coordinate().ToString(), wrong);
            }
        });
        for (const ZEraseElementView* view : TheBoard().currentMapGrid().views()) {
            if (!shown.contains(view)) fault = fmt::format("a view of {} is left over", view->sceneObject->name);
        }
        return fault;
    }

    std::vector<std::string> errors;  // of the log

private:
    Subscription _logged = engine::Log::onMainThread.Add([this](const engine::LogLine& line) {
        if (line.kind != engine::LogKind::Log && line.kind != engine::LogKind::Warning)
            errors.push_back(line.condition);
    });

    static std::string FaultOf(const ZEraseElementView* view, const ZEraseElement& piece) {
        if (!view || view->element() != &piece) return "has no view";
        if (!view->sceneObject->ActiveInHierarchy()) return "is hidden";
        const Vector3 at = TheBoard().World2Local(view->transform->Position());
        if (engine::Distance(Vector2{at.x, at.y}, piece.coordinate().ToMapPosition()) > 0.5f) {
            return fmt::format("is shown at {}, {}", at.x, at.y);
        }
        const bool isShoved = view->body() && view->body()->Enabled();
        if (!isShoved && view->content() && view->content()->LocalPosition().Length() > 2.3f) return "rests askew";
        const float size = view->transform->LocalScale().y * view->anchor()->LocalScale().y;
        return std::abs(size - 1) > 0.01f ? fmt::format("has the size {}", size) : "";
    }
};

}  // namespace game
