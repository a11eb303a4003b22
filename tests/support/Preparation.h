#pragma once

#include <vector>

namespace support {

// Work that comes out the same for many tests. The program does it once, before it copies itself for each of them.
class Preparation {
public:
    explicit Preparation(void (*work)()) { All().push_back(work); }

    static void DoAll() {
        for (void (*work)() : All()) work();
    }

private:
    static std::vector<void (*)()>& All() {
        static std::vector<void (*)()> all;
        return all;
    }
};

}  // namespace support
