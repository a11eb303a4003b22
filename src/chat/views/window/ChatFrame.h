#pragma once

#include "engine/notify/Dispatcher.h"
#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

class ChatNewPanel;

// The shell of the chat's window: closed, opening, open, closing. A request that doesn't fit the state is ignored. It
// closes when another screen opens.
class ChatFrame : public Component {
public:
    static constexpr int OFFSET = 0;

    static inline Weak<ChatFrame> instance;  // the window, once it exists

    void OpenUI(const std::vector<Value>& pars = {});  // see ChatNewPanel::Show
    void CloseUI();
    bool IsOpen() const { return isOpen; }
    void OtherUIOpen(const engine::Message&);

    // The ends of the two transitions.
    void OnOpenUI();
    void OnCloseUI();

    Weak<ChatNewPanel> chatPanel;
    float fadeTime = 0.15f;  // below 0 the layout has transitions of its own, and calls those two
    bool isOpening = false, isClosing = false, isOpen = false, isClose = true;

protected:
    void OnCreated() override;

private:
    void Fade(float from, float to, void (ChatFrame::*end)());

    BOOST_DESCRIBE_CLASS(ChatFrame, (Component),
                         (OFFSET, instance, OpenUI, CloseUI, IsOpen, OtherUIOpen, OnOpenUI, OnCloseUI, chatPanel,
                          fadeTime, isOpening, isClosing, isOpen, isClose),
                         (), ())
};

}  // namespace game
