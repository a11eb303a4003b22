#include "engine/notify/Dispatcher.h"

#include "engine/core/Log.h"
#include "engine/time/Clock.h"

#include <algorithm>
#include <map>

namespace engine {
namespace {

struct Posted {
    Message message;
    int frame;
    double due;
};

struct State {
    std::map<std::string, Ref<MessageChannel>, std::less<>> channels;
    std::vector<Posted> posted;
};

// Never destroyed: static objects may remove themselves to the very end.
State& TheState() {
    static State& state = *new State;
    return state;
}

void Deliver(const Message& message) {
    const auto& channels = TheState().channels;
    if (const auto found = channels.find(message.name); found != channels.end())
        Guarded([&] { found->second->onMessage.Raise(message); });
}

}  // namespace

Subscription Dispatcher::Add(std::string_view name, std::function<void(const Message&)> listener) {
    return Channel(name).onMessage.Add(std::move(listener));
}

void Dispatcher::SendNow(std::string name, Value data) {
    Deliver({std::move(name), std::move(data)});
}

void Dispatcher::Post(std::string name, Value data) {
    PostAfter(0, std::move(name), std::move(data));
}

void Dispatcher::PostAfter(float seconds, std::string name, Value data) {
    const double due = Clock::UnscaledNow() + std::max(0.0f, seconds);
    TheState().posted.push_back({{std::move(name), std::move(data)}, Clock::Frame(), due});
}

void Dispatcher::DeliverDue() {
    std::vector<Posted>& posted = TheState().posted;
    const auto due = std::ranges::stable_partition(posted, [](const Posted& waiting) {
        return waiting.frame == Clock::Frame() || !Clock::Reached(Clock::UnscaledNow(), waiting.due);
    });
    const std::vector<Posted> taken(std::move_iterator(due.begin()), std::move_iterator(due.end()));
    posted.erase(due.begin(), due.end());
    for (const Posted& next : taken) Deliver(next.message);
}

void Dispatcher::Clear() {
    std::exchange(TheState(), {});
}

MessageChannel& Dispatcher::Channel(std::string_view name) {
    Ref<MessageChannel>& channel = TheState().channels[std::string(name)];
    if (!channel) channel = MakeRef<MessageChannel>();
    return *channel;
}

}  // namespace engine
