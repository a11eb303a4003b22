/*
 * Lets the home scene's dialogs and rooms tell each other about openings, closings and finished
 * animations, and ask about each other's state. Plain signals have no fields, and the notices
 * carry a group, room or share id. The questions carry a callback, through which a listener hands
 * back the answer.
 */
#pragma once

#include "foundation/events/ZGameEvent.h"

// The home scene's main dialog, rooms and decoration.
namespace game::GameEvents {

struct FurDecoPanelClosed : ZGameEventBase<FurDecoPanelClosed> {};
struct RoomPanelEnterAnimShown : ZGameEventBase<RoomPanelEnterAnimShown> {};
struct CloseRoomListUI : ZGameEventBase<CloseRoomListUI> {};
struct MainDialogClick : ZGameEventBase<MainDialogClick> {};
struct MainDialogBecameTop : ZGameEventBase<MainDialogBecameTop> {};

struct AdjustMainDialogUiAccordingToDecorationSelectPanelVisibility
    : ZGameEventBase<AdjustMainDialogUiAccordingToDecorationSelectPanelVisibility> {
    // The state itself and not a toggle, so sending the same value twice says the same thing
    // twice.
    bool decorationSelectPanelVisible = false;
    static constexpr Sets<&AdjustMainDialogUiAccordingToDecorationSelectPanelVisibility::decorationSelectPanelVisible>
        Create{};
};

struct QueryRoomRootNode : ZGameEventBase<QueryRoomRootNode> {
    // Hands back a raw pointer, so check it for null before use.
    std::function<void(Transform*)> callback;
    static constexpr Sets<&QueryRoomRootNode::callback> Create{};
};

struct MainDecorationSelectOpened : ZGameEventBase<MainDecorationSelectOpened> {
    int furGroupId = 0;
    static constexpr Sets<&MainDecorationSelectOpened::furGroupId> Create{};
};

struct MainDecorationBuyOpened : ZGameEventBase<MainDecorationBuyOpened> {
    int furGroupId = 0;
    static constexpr Sets<&MainDecorationBuyOpened::furGroupId> Create{};
};

struct MainDecorationBuyWillOpen : ZGameEventBase<MainDecorationBuyWillOpen> {
    // Same content as MainDecorationBuyOpened; only the type separates the coming opening from the
    // one that has happened.
    int furGroupId = 0;
    static constexpr Sets<&MainDecorationBuyWillOpen::furGroupId> Create{};
};

struct AllDecorationAnimFinished : ZGameEventBase<AllDecorationAnimFinished> {
    int roomId = 0;
    static constexpr Sets<&AllDecorationAnimFinished::roomId> Create{};
};

struct HasDecorationUIShown : ZGameEventBase<HasDecorationUIShown> {
    // Called by a listener, if there is one. The sender should decide beforehand what no answer
    // means, for instance by starting its own bool at false.
    std::function<void(bool)> callback;
    static constexpr Sets<&HasDecorationUIShown::callback> Create{};
};

struct IsPlayingAllFinishAnim : ZGameEventBase<IsPlayingAllFinishAnim> {
    std::function<void(bool)> callback;
    static constexpr Sets<&IsPlayingAllFinishAnim::callback> Create{};
};

struct ShareDialogClose : ZGameEventBase<ShareDialogClose> {
    std::string shareId;
    static constexpr Sets<&ShareDialogClose::shareId> Create{};
};

}  // namespace game::GameEvents
