#pragma once

#include "foundation/threading/timers/IUpdateFacade.h"
#include "ui/lists/popups/IPopupView.h"

namespace game {

// What a popup does while another one is current. QueueFrontShow interrupts that, which comes again afterwards.
BOOST_DEFINE_ENUM_CLASS(PopupQueueMode, NoQueue, QueueBack, QueueFront, QueueFrontShow)
BOOST_DEFINE_ENUM_CLASS(PopupAnimationType, All, OpenOnly, CloseOnly)

struct PopupConfig {
    static constexpr int INITIALIZE_POPUP_DEPTH = 9999, DEPTH_INCREMENT = 10;
    static constexpr int INITIALIZE_POPUP_Z = 5100, Z_INCREAMENT = -1500;
};
BOOST_DESCRIBE_STRUCT(PopupConfig, (), (INITIALIZE_POPUP_DEPTH, DEPTH_INCREMENT, INITIALIZE_POPUP_Z, Z_INCREAMENT))

struct PopupParamKey {
    static constexpr uint32_t CUSTOM_ANIMATION_TARGET = 100;  // the transform that FlyingPopupAnimation moves
};
BOOST_DESCRIBE_STRUCT(PopupParamKey, (), (CUSTOM_ANIMATION_TARGET))

// A popup's parameter under the animation mode bits.
struct PopupAnimationDTO {
    static const PopupAnimationDTO defaultDTO;

    bool Equals(const PopupAnimationDTO& other) const { return duration == other.duration; }

    float duration = 0;  // unless it is above 0, the animation's own
};
inline const PopupAnimationDTO PopupAnimationDTO::defaultDTO{-1};
BOOST_DESCRIBE_STRUCT(PopupAnimationDTO, (), (defaultDTO, Equals, duration))

// The record of a popup that waits, is open or is closing.
class PopupParam : public Object {
public:
    // The caller's, each under the mode of the action that reads it. None when there is no such thing.
    Value GetExternalParam(uint32_t key) const;
    bool HasExternalParam(uint32_t key) const;
    void SetExternalParam(uint32_t key, Value value);

    // The actions' own.
    Value GetInternalParam(uint32_t key) const;
    void SetInternalParamMap(uint32_t key, Value value);

    Ref<IPopupView> popupView;  // null once the record is finished
    uint32_t popupMode = 0;
    Ref<engine::Map> externalActionParamMap;
    int popDepth = 0, popZ = 0;  // what was added to its panels; 0 until it is shown
    PopupQueueMode popQueueMode = PopupQueueMode::NoQueue;
    bool isHiding = false;
    Ref<ILimitUpdator> delayOpenHandle, delayCloseHandle;
    Ref<engine::Map> internalActionParamMap;
    std::string panelName;

    BOOST_DESCRIBE_CLASS(PopupParam, (),
                         (GetExternalParam, SetExternalParam, GetInternalParam, SetInternalParamMap, popupView,
                          popupMode, externalActionParamMap, popDepth, popZ, popQueueMode, isHiding, delayOpenHandle,
                          delayCloseHandle, internalActionParamMap, panelName),
                         (), ())
};

}  // namespace game
