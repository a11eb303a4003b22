#pragma once

#include "collections/Singleton.h"
#include "foundation/Engine.h"

#include <deque>
#include <functional>
#include <mutex>

namespace game {

// Loads configurations for the scripts: on the main loop, or on a worker while the caller waits. Any thread.
class PluzleConfLoadFacade : public Object, public Singleton<PluzleConfLoadFacade> {
public:
    using Action = std::function<void()>;

    static constexpr int MAX_THREAD = 1;

    void AddTask(Action action);  // for the main loop; it doesn't enter the queue

    void Init();  // empties the queue
    void Enqueue(Action action);
    void Run();       // returns when a worker has run the whole queue, in order
    void ConfLoad();  // runs up to 999 on the calling thread; what one throws is logged

private:
    bool RunNext();

    std::mutex _mutex;  // guards the queue
    std::deque<Action> _threadProcessList;

    BOOST_DESCRIBE_CLASS(PluzleConfLoadFacade, (), (Instance, MAX_THREAD, AddTask, Init, Enqueue, Run, ConfLoad), (),
                         ())
};

}  // namespace game
