#pragma once

#include "engine/render/Draw.h"
#include "engine/render/frame/Batch.h"

#include <deque>

namespace engine {

// All that one frame draws. There are two, which take turns and keep their memory. For the folder's own use.
class Recording {
public:
    struct Call {
        const Mesh* mesh = nullptr;
        const Material* material = nullptr;
        Properties properties;
        std::vector<Matrix4> toWorld;
        bool instanced = false;
        int layer = 0;
    };

    static Recording& Open();  // the one that is being written
    static Recording& Finished();
    static void Turn();
    static void DropAll();

    Call& AddCall();
    size_t CallCount() const { return _callCount; }
    const Call& CallAt(size_t index) const { return _calls[index]; }

    // Holds the object until this recording is written anew.
    template <class T>
    const T* Keep(const T* object) {
        const void*& recent = _recent[reinterpret_cast<uintptr_t>(object) / 16 % _recent.size()];
        if (object && std::exchange(recent, object) != object) _kept.emplace_back(object);
        return object;
    }

    std::vector<Ref<Batch>> batches;
    std::vector<DrawPass> passes;
    std::vector<DrawItem> items;
    std::vector<RenderCommand> commands;

private:
    void Clear();

    std::deque<Call> _calls;  // items point into them
    size_t _callCount = 0;
    std::vector<Ref<const Object>> _kept;
    std::array<const void*, 251> _recent{};  // thousands of items share a few assets, and counting a holder is slow
};

}  // namespace engine
