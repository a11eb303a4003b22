#pragma once

#include <mutex>
#include <string>

namespace play {

// Standard output as lines that scroll, above one status line that is written over. Colours and the status line are
// for terminals only. Any thread.
class Console {
public:
    enum class Ink { Plain, Faint, Bold, Green, Yellow, Red, Cyan };

    Console();
    ~Console();

    std::string Paint(Ink ink, std::string_view text) const;

    void Print(std::string_view line = {});
    void SetStatus(std::string line);

private:
    void Write(std::string_view lines);

    const bool _terminal;
    const bool _colours;

    std::mutex _mutex;  // guards _status and the output
    std::string _status;
};

}  // namespace play
