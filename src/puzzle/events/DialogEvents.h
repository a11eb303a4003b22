/*
 * Announces pushes and pops of named dialogs. A push or pop carries the name and a handle to the
 * dialog, while its Finish counterpart carries the name alone, so a listener has to pair the two
 * by name.
 */
#pragma once

#include "foundation/events/ZGameEvent.h"
#include "puzzle/events/Carried.h"

// The puzzle's dialog stack. Those named Finish come when the animation has ended.
namespace game::ZUIEvents {

struct ClearDialog : ZGameEventBase<ClearDialog> {};

struct DialogPush : ZGameEventBase<DialogPush> {
    std::string dialogName;
    // Weak, so a reader must be ready for the dialog to be gone or never set.
    Weak<ZGameDialogBase> dialog;
    static constexpr Sets<&DialogPush::dialogName, &DialogPush::dialog> Create{};
};

struct DialogPushFinish : ZGameEventBase<DialogPushFinish> {
    std::string dialogName;
    static constexpr Sets<&DialogPushFinish::dialogName> Create{};
};

struct DialogPop : ZGameEventBase<DialogPop> {
    std::string dialogName;
    Weak<ZGameDialogBase> dialog;
    static constexpr Sets<&DialogPop::dialogName, &DialogPop::dialog> Create{};
};

struct DialogPopFinish : ZGameEventBase<DialogPopFinish> {
    std::string dialogName;
    static constexpr Sets<&DialogPopFinish::dialogName> Create{};
};

}  // namespace game::ZUIEvents
