#pragma once

#include "foundation/io/Stream.h"

#include <vector>

namespace game {

class AnoUtil {
public:
    // -1 at the end.
    static int ReadByteBuffer(Stream& stream) { return stream.ReadByte(); }

    template <class T>
    static std::vector<T> Copy(const std::vector<T>& list) {
        return list;
    }

    // Takes out the last element; T() when there is none.
    template <class T>
    static T Pop(std::vector<T>& list) {
        if (list.empty()) return T();
        T last = std::move(list.back());
        list.pop_back();
        return last;
    }

    BOOST_DESCRIBE_CLASS(AnoUtil, (), (ReadByteBuffer), (), ())
};

}  // namespace game
