/*
 * Carries gathered log messages to a file in the log storage, on the writer's scheduler. The first
 * message in an empty batch schedules a job, which swaps the batches under the lock, then formats
 * and writes its own without holding it. Messages are split into lines with a time stamp in front.
 * When writing fails, what is left of the batch is dropped.
 */
#include "foundation/log/LogFile.h"

#include "engine/text/Text.h"
#include "foundation/log/StorageManager.h"

#include <fmt/format.h>

namespace game {
namespace {

using namespace std::chrono;

constexpr size_t bytesPerWrite = 64 * 1024;
constexpr size_t roomKeptAfterBurst = 1024 * 1024;

// A log that can't be written has nowhere to say so.
template <class Use>
void WithLogStorage(Use use) noexcept {
    constexpr auto kind = StorageManager::eStorageTypes::Log;
    try {
        if (StorageManager::Instance().IsInit(kind)) use(*StorageManager::Instance().Get(kind));
    } catch (const std::exception&) {
    }
}

// What stands before each line. The calendar is asked once a second.
class TimeStamp {
public:
    // The view points into _text and holds until the next call. Within a second only the three
    // digits change: 7 ms is written as "007".
    std::string_view At(engine::SystemTime time) {
        const auto second = floor<seconds>(time);
        if (_text.empty() || second != _second) SetSecond(second);
        const auto thousandths = static_cast<unsigned>(floor<milliseconds>(time - second).count());
        char* digits = _text.data() + _text.size() - std::string_view("fff : ").size();
        for (const unsigned unit : {100, 10, 1}) *digits++ = static_cast<char>('0' + thousandths / unit % 10);
        return _text;
    }

private:
    void SetSecond(sys_seconds second) {
        const sys_seconds local = second + engine::Clock::ZoneOffset(second);
        const year_month_day date(floor<days>(local));
        const hh_mm_ss clock(local - floor<days>(local));
        _text = fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}:fff : ", static_cast<int>(date.year()),
                            static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()),
                            clock.hours().count(), clock.minutes().count(), clock.seconds().count());
        _second = second;
    }

    sys_seconds _second;
    std::string _text;
};

// Of a line end that is spelled out, as in JSON, only the line feed is kept.
void AppendShortened(std::string& lines, std::string_view line) {
    // Skips the spelled-out \r and leaves the rest for the next turn: a\r\nb comes out as a\nb,
    // still spelled out.
    for (size_t found; (found = line.find(R"(\r\n)")) != line.npos; line.remove_prefix(found + 2)) {
        lines += line.substr(0, found);
    }
    lines += line;
}

void AppendLines(std::string& lines, std::string_view stamp, std::string_view message) {
    // Runs at least once, so an empty message still makes a line with its stamp.
    for (;;) {
        const size_t end = message.find('\n');
        lines += stamp;
        AppendShortened(lines, engine::Trim(message.substr(0, end)));
        lines += '\n';
        if (end == message.npos) return;
        message.remove_prefix(end + 1);
    }
}

}  // namespace

void LogFile::Delete(std::string fileName) {
    _writer.Schedule([fileName = std::move(fileName)] {
        WithLogStorage([&](ShareLibs::IStorage& storage) { storage.Delete(fileName); });
    });
}

void LogFile::ScheduleWrite(std::string fileName) {
    _writer.Schedule([this, fileName = std::move(fileName)] {
        {
            const std::lock_guard lock(_mutex);
            // _writing was cleared by the job before, so callers find an empty batch after this
            // and schedule the next job.
            std::swap(_gathered, _writing);
        }
        WithLogStorage([&](ShareLibs::IStorage& storage) {
            const auto file = storage.GetStream(fileName, FileAccess::Write, FileMode::Append);
            // Stays true if WriteTo throws; the next batch then starts with a line feed, so its
            // first line doesn't run into the broken one.
            const bool wasTorn = std::exchange(_isTorn, true);
            _writing.WriteTo(*file, wasTorn ? "\n" : "");
            _isTorn = false;
        });
        _writing.Clear();
    });
}

void LogFile::Batch::WriteTo(Stream& file, std::string lines) const {
    TimeStamp stamp;
    size_t offset = 0;
    for (const Message& message : messages) {
        AppendLines(lines, stamp.At(message.time), std::string_view(text).substr(offset, message.length));
        offset += message.length;
        // Gathers until 64 KiB are reached, but the last message always writes what is left.
        if (lines.size() < bytesPerWrite && &message != &messages.back()) continue;
        file.Write(engine::AsBytes(lines));
        lines.clear();
    }
}

void LogFile::Batch::Clear() {
    messages.clear();
    text.clear();
    // Up to 1 MiB stays reserved for the next batch; beyond that both are asked to shrink.
    if (text.capacity() + messages.capacity() * sizeof(Message) <= roomKeptAfterBurst) return;
    messages.shrink_to_fit();
    text.shrink_to_fit();
}

}  // namespace game
