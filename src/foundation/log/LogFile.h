#pragma once

#include "engine/time/Clock.h"
#include "foundation/threading/Scheduler.h"

#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class Stream;

// One logger's way to its file. Messages gather until the writer comes by, so a caller pays for a copy and the file
// is opened once for many lines. Any thread.
//
// Each line of a message becomes "yyyy-MM-dd HH:mm:ss:fff : text", trimmed, with the local time of the Append.
class LogFile {
public:
    // Must outlive the jobs that it gives to `writer`.
    explicit LogFile(Scheduler& writer) : _writer(writer) {}

    // Both only queue. Without a Log storage, or on a failure, nothing happens.
    void Delete(std::string fileName);

    template <class GetFileName>
    void Append(std::string_view message, GetFileName fileName) {
        const engine::SystemTime now = engine::Clock::Wall();
        const std::lock_guard lock(_mutex);
        if (_gathered.messages.empty()) ScheduleWrite(fileName());
        _gathered.text += message;
        _gathered.messages.push_back({now, message.size()});
    }

private:
    struct Batch {
        struct Message {
            engine::SystemTime time;
            size_t length;
        };

        void WriteTo(Stream& file, std::string lines) const;  // behind those lines
        void Clear();

        std::vector<Message> messages;
        std::string text;  // of all messages, back to back
    };

    void ScheduleWrite(std::string fileName);

    Scheduler& _writer;
    std::mutex _mutex;  // guards _gathered; while that holds anything, a job is on its way
    Batch _gathered;
    Batch _writing;        // the writer's; the two change places, so their memory is used again
    bool _isTorn = false;  // the writer's: the file may end in the middle of a line
};

}  // namespace game
