/*
 * Keeps two recordings, one being written while the other holds the finished frame; Turn swaps
 * them and empties the one about to be written.
 */
#include "engine/render/frame/Recording.h"

namespace engine {
namespace {

Recording recordings[2];
int openRecording = 0;

}  // namespace

Recording& Recording::Open() {
    return recordings[openRecording];
}

Recording& Recording::Finished() {
    return recordings[1 - openRecording];
}

void Recording::Turn() {
    openRecording = 1 - openRecording;
    Open().Clear();
}

void Recording::DropAll() {
    for (Recording& recording : recordings) std::exchange(recording, {});
}

Recording::Call& Recording::AddCall() {
    // Clear leaves old calls in place, so a reused one still has its former contents.
    if (_callCount == _calls.size()) _calls.emplace_back();
    return _calls[_callCount++];
}

void Recording::Clear() {
    batches.clear();
    passes.clear();
    items.clear();
    commands.clear();
    _callCount = 0;
    _recent = {};
    _kept.clear();
}

}  // namespace engine
