#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Event.h"
#include "engine/core/Value.h"

#include <string>

namespace engine {

struct Message {
    std::string name;
    Value data;
};
BOOST_DESCRIBE_STRUCT(Message, (), (name, data))

// The listeners of one name.
struct MessageChannel : Object {
    Event<const Message&> onMessage;
};
BOOST_DESCRIBE_STRUCT(MessageChannel, (), (onMessage))

// Messages by name, to whoever listens. Each name is an Event: adding and removing take effect as they do there, and
// listeners may send, add, remove and destroy. What one throws is logged, and the next one hears the message. How it
// arrives is the sender's choice.
class Dispatcher {
public:
    template <class T, class Class>
    static void Add(std::string_view name, T* object, void (Class::*method)(const Message&)) {
        Channel(name).onMessage.Add(object, method);
    }
    template <class T, class Class>
    static void Remove(std::string_view name, T* object, void (Class::*method)(const Message&)) {
        Channel(name).onMessage.Remove(object, method);
    }
    static Subscription Add(std::string_view name, std::function<void(const Message&)> listener);

    // How scripts add and remove.
    static MessageChannel& Channel(std::string_view name);

    // Returns after the last listener.
    static void SendNow(std::string name, Value data = {});

    // Early in the next frame, or in the first frame after that many unscaled seconds; in the order of posting.
    static void Post(std::string name, Value data = {});
    static void PostAfter(float seconds, std::string name, Value data = {});

    // For the frame loop.
    static void DeliverDue();
    static void Clear();  // drops listeners and waiting messages

    BOOST_DESCRIBE_CLASS(Dispatcher, (), (Channel, SendNow, Post, PostAfter), (), ())
};

// A beat for whoever keeps a connection alive. The chat's network service ticks it once a frame.
class Heartbeat {
public:
    static inline Event<> beat;
    static void Tick() { beat.Raise(); }

    BOOST_DESCRIBE_CLASS(Heartbeat, (), (beat, Tick), (), ())
};

}  // namespace engine
