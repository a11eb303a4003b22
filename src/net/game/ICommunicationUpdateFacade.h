#pragma once

#include "foundation/threading/timers/IUpdateFacade.h"
#include "net/game/MessageHandlers.h"

namespace game {

// What the scripts' update facade implements.
class ICommunicationUpdateFacade : public Communication::ICommunicationMessageHandler, public IUpdateFacade {
    BOOST_DESCRIBE_CLASS(ICommunicationUpdateFacade, (Communication::ICommunicationMessageHandler, IUpdateFacade), (),
                         (), ())
};

}  // namespace game
