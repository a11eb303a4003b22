/*
 * Plays tweens on a common time line by seeking each to the sequence's time less the part's own
 * place. The parts are sorted by when they begin after their delay, and a walk goes through them
 * forward or backward as the time does. They can be added only until the first Show seals the
 * sequence. A callback may end the sequence, so the walks ask GoesOn before each part.
 */
#include "engine/tween/Sequence.h"

#include "engine/time/Clock.h"

#include <stdexcept>

namespace engine {

Sequence::Sequence() : Tween(0) {
    _ease = EaseKind::Linear;
    _hasParts = true;
}

Ref<Sequence> Sequence::Make() {
    return Ref<Sequence>::Adopt(new Sequence);
}

Ref<Sequence> Sequence::Append(Ref<Tween> tween) {
    // Noted before Add lengthens the sequence: after appending 2 seconds and then 1, a Join starts
    // at 2. Null leaves the place as it was.
    if (tween) _lastAppendedAt = _duration;
    return Add(_duration, std::move(tween));
}

Ref<Sequence> Sequence::Join(Ref<Tween> tween) {
    return Add(_lastAppendedAt, std::move(tween));
}

Ref<Sequence> Sequence::Insert(float at, Ref<Tween> tween) {
    return Add(UsableSeconds(at), std::move(tween));
}

Ref<Sequence> Sequence::AppendInterval(float seconds) {
    RequireOpen();
    // A Join after this starts together with the interval, not behind it.
    _lastAppendedAt = _duration;
    _duration += UsableSeconds(seconds);
    return this;
}

Ref<Sequence> Sequence::AppendCall(Action action) {
    RequireOpen();
    return Append(Call(0, std::move(action)));
}

Ref<Sequence> Sequence::InsertCall(float at, Action action) {
    RequireOpen();
    return Insert(at, Call(0, std::move(action)));
}

void Sequence::RequireOpen() const {
    if (_sealed || _nested) throw std::logic_error("a sequence that has started, or lies in another, takes no more");
}

Ref<Sequence> Sequence::Add(double at, Ref<Tween> tween) {
    RequireOpen();
    if (!tween) return this;
    if (tween == this || tween->_nested || tween->_begun) {
        throw std::logic_error("a sequence can't take itself, or a tween that has started or lies in a sequence");
    }
    if (_killed) {
        tween->End(false);
        return this;
    }

    tween->_nested = true;
    tween->_paused = false;
    tween->_time = 0;
    // An endless part would leave the sequence without a length to add up.
    if (tween->_loops < 0) tween->_loops = 1;
    const Part part{at, std::move(tween)};
    _duration = std::max(_duration, part.Begin() + part.tween->Length());

    // The tolerance keeps the order of adding for 0.1 + 0.2 and 0.3.
    const auto isLater = [&](const Part& other) { return !Clock::Reached(part.Begin(), other.Begin()); };
    // The place is before the first part that begins later, so a new part lands behind its equals.
    _parts.insert(std::ranges::partition_point(_parts, std::not_fn(isLater)), part);
    return this;
}

// Backward, the part that began first has the last word, and nothing is announced.
void Sequence::MoveParts(double seconds, Pass pass) {
    const bool backward = seconds < std::exchange(_shown.seconds, seconds);
    pass.announces = pass.announces && !backward;
    for (size_t i = 0; i < _parts.size() && GoesOn(pass); ++i) {
        const Part& part = _parts[backward ? _parts.size() - 1 - i : i];
        // The delay isn't subtracted here, as it is the tween's own. A part at 2 is sought to 1.5
        // when the sequence is at 3.5, and to a negative time before its place.
        part.tween->Seek(seconds - part.at, pass);
    }
}

void Sequence::Show(Moment moment, const Pass& pass) {
    _sealed = true;
    if (moment.loop != _shown.loop) {
        // The old loop is finished first, so that what is left of it isn't skipped: a forward one
        // runs to its end, a backward one to 0.
        if (moment.loop > _shown.loop) MoveParts(IsBackward(_shown.loop) ? 0 : _duration, pass);
        // A forward loop starts with its parts undone, while a backward one goes on from the end
        // state.
        if (GoesOn(pass) && !IsBackward(moment.loop)) ShowStart(pass);
        if (!GoesOn(pass)) return;
        // Set only now, because ShowStart clears _shown as a whole.
        _shown.loop = moment.loop;
    }
    MoveParts(IsLinear() ? moment.seconds : Clamp01(ShareAt(moment)) * _duration, pass);
}

void Sequence::ShowStart(const Pass& pass) {
    _shown = {};
    // From last to first, so that of several parts on one property the earliest restores its value
    // last.
    for (size_t i = _parts.size(); i > 0 && GoesOn(pass); --i) _parts[i - 1].tween->Undo(pass);
}

double Sequence::NextInnerStop() const {
    double stop = _duration;
    // Only in a linear loop that goes forward do the parts' times match the sequence's. In loop 2
    // of 3 seconds each, a part at 1 with its next stop at 0.5 gives 6 + 1.5; otherwise the loop's
    // end is the stop.
    if (IsLinear() && !IsBackward(_shown.loop)) {
        for (const Part& part : _parts) stop = std::min(stop, part.at + part.tween->NextStop());
    }
    return static_cast<double>(_shown.loop) * _duration + stop;
}

void Sequence::KillParts(bool announce) {
    for (const Part& part : _parts) part.tween->End(announce && part.tween->IsAlive());
}

void Sequence::DropCallables() {
    Tween::DropCallables();
    // The list is emptied before the callables go, so that whatever their destruction sets off
    // finds no parts here.
    for (const Part& part : std::exchange(_parts, {})) part.tween->DropCallables();
}

}  // namespace engine
