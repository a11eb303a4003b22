/*
 * A time line lasts as long as its own duration says if that is above 0, and otherwise until its
 * latest mark or clip end.
 */
#include "engine/timeline/TimelineAsset.h"

namespace engine {

double TimelineAsset::Duration() const {
    if (duration > 0) return duration;
    double last = 0;
    for (const Mark& mark : marks) last = std::max(last, mark.time);
    for (const Ref<Track>& track : tracks) {
        if (!track) continue;
        for (const TimelineClip& clip : track->clips) last = std::max(last, clip.end);
    }
    return last;
}

}  // namespace engine
