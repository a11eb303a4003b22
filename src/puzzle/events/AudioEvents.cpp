/*
 * Resolves a ButtonSound to the resource of its audio table row and fills a PlaySound with it.
 */
#include "puzzle/events/AudioEvents.h"

#include "puzzle/core/tables/ZTableManager.h"

namespace game::GameEvents {

Ref<PlaySound> PlaySound::Makers::operator()(ButtonSound sound, float volum, std::function<void()> callback,
                                             bool loop) const {
    const auto* row = ZTableManager::Instance().GetAudioByID(static_cast<int>(sound));
    // A string as first argument picks the inherited setter, not this overload again.
    return (*this)(row ? row->Resource : "", volum, std::move(callback), loop);
}

}  // namespace game::GameEvents
