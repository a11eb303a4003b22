/*
 * Ties a playable to one notification of the application's facade, with _facade set for just as
 * long as it is registered.
 */
#include "map/units/story/StoryListener.h"

#include "foundation/events/ApplicationFacade.h"

namespace game {

void StoryEvents::Send(const char* name, const Value& body) {
    ApplicationFacade::instance().SendNotification(name, body);
}

void StoryListener::ExecuteCommand(engine::Notification& note) {
    // Hear may drop the last other reference to this, so one is held until it returns.
    const Ref<StoryListener> self(this);
    if (note.name == _event) Hear(note.body);
}

void StoryListener::Listen() {
    if (_facade) return;
    _facade = &ApplicationFacade::instance();

    // A delivery still reaches those who were removed during it.
    _facade->RegisterObserver(_event, static_cast<const void*>(this), [self = Weak(this)](engine::Notification& note) {
        if (self && self->_facade) self->ExecuteCommand(note);
    });
}

void StoryListener::StopListening() {
    // Cleared first, so that a second call, as from the destructor, does nothing.
    if (engine::Facade* facade = std::exchange(_facade, nullptr)) {
        facade->RemoveObserver(_event, static_cast<const void*>(this));
    }
}

}  // namespace game
