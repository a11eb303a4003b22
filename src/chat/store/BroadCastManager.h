#pragma once

#include "chat/records/ChatVO.h"
#include "foundation/components/CM_Singleton.h"

#include <deque>

namespace game {

// The broadcasts that wait for the banner, oldest first.
class BroadCastManager : public BaseGameSingleton<BroadCastManager> {
public:
    void AddBroadCast(ChatVO& line);

    // Sends MSG_BROADCAST_MESSAGE when one waits.
    void SendBroadMessage();

    // Takes it from the queue; null when there is none.
    Ref<ChatVO> GetBroadMessage();

    void ClearData() override { _queue.clear(); }

private:
    std::deque<Ref<ChatVO>> _queue;

    BOOST_DESCRIBE_CLASS(BroadCastManager, (BaseGameSingleton<BroadCastManager>),
                         (AddBroadCast, SendBroadMessage, GetBroadMessage), (), ())
};

}  // namespace game
