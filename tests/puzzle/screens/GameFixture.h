#pragma once

#include "../view/BoardViewFixture.h"
#include "foundation/scripting/HotFixFacade.h"
#include "puzzle/flow/level/MatchManager.h"
#include "puzzle/flow/screens/ZUIManager.h"
#include "puzzle/flow/screens/dialogs/ZEraseGameDialog.h"
#include "ui/root/UIManager.h"

namespace game {

// Whole games in the real UI root, started by the mode's entry, with the least of scripts.
class GameFixture : public BoardViewFixture {
protected:
    explicit GameFixture(std::string_view moreScript = {});

    static MatchManager& Mode() { return *MatchManager::Current(); }
    static ZUIManager& Stack() { return ZUIManager::Instance(); }
    static ZEraseGameDialog& Hud() { return *Weak(engine::World::FindFirst<ZEraseGameDialog>()); }
    template <class Dialog>
    static Dialog& Top() {
        return *Weak(dynamic_cast<Dialog*>(Stack().GetTop()));
    }

    // A game of `data` whose play is of those sketches instead; it has come in when this returns.
    void Play(const std::vector<std::string>& sketches, Ref<ZEraseMapExtraData> extra = {});
    // Swapping <2,0> up erases three a, which Move does by a drag. The row of b is a second move.
    static std::string Small(std::string_view head);
    void Move() { player.Drag(Pixel(2, 0), Pixel(2, 1)); }

    void Tap(const Component* part);
    void Tap(std::string_view pathInTopDialog) { Tap(Stack().GetTop()->transform->Find(pathInTopDialog)); }
    bool WaitFor(const std::function<bool()>& holds, float mostSeconds = 30);

    // The callbacks that were called since it was last asked, parted by blanks.
    std::string Heard() { return std::exchange(heard, {}); }
    void Note(std::string_view what) { heard += (heard.empty() ? "" : " ") + std::string(what); }
    static Value Script(std::string_view function, std::vector<Value> arguments = {});

    const Ref<PuzzleMiniBattleInitData> data = MakeRef<PuzzleMiniBattleInitData>();
    std::string heard;
};

}  // namespace game
