#include "engine/render/Draw.h"

#include "engine/assets/Mesh.h"
#include "engine/render/frame/Recording.h"
#include "engine/time/Clock.h"

#include <fmt/format.h>

namespace engine {
namespace {

std::vector<DebugLine> lines;
int tidiedInFrame = 0;

std::vector<DebugLine>& ShownLines() {
    if (std::exchange(tidiedInFrame, Clock::Frame()) != Clock::Frame()) {
        std::erase_if(lines, [](const DebugLine& line) { return Clock::Reached(Clock::Now(), line.shownUntil); });
    }
    return lines;
}

void RecordCall(const Mesh& mesh, const Material* material, std::span<const Matrix4> toWorld, bool instanced, int layer,
                const Properties& properties) {
    Recording& recording = Recording::Open();
    Recording::Call& call = recording.AddCall();
    call.mesh = recording.Keep(&mesh);
    call.material = recording.Keep(material);
    call.properties = properties;
    call.toWorld.assign(toWorld.begin(), toWorld.end());
    call.instanced = instanced;
    call.layer = layer;
}

}  // namespace

void Draw::Mesh(const engine::Mesh& mesh, const Matrix4& toWorld, const Material* material, int layer,
                const Properties& properties) {
    RecordCall(mesh, material, {&toWorld, 1}, false, layer, properties);
}

void Draw::Instanced(const engine::Mesh& mesh, const Material* material, std::span<const Matrix4> toWorld,
                     const Properties& properties, int layer) {
    if (toWorld.size() > instanceLimit) {
        throw std::invalid_argument(fmt::format("{} instances of \"{}\" are too many", toWorld.size(), mesh.name));
    }
    if (!toWorld.empty()) RecordCall(mesh, material, toWorld, true, layer, properties);
}

void Draw::Submit(const Ref<Batch>& batch) {
    if (batch) Recording::Open().batches.push_back(batch);
}

void Draw::Copy(const Texture& from, const RenderTexture* to, const Material* material, int pass) {
    Recording& recording = Recording::Open();
    recording.passes.push_back({.target = recording.Keep(to),
                                .once = true,
                                .source = recording.Keep(&from),
                                .material = recording.Keep(material),
                                .materialPass = pass});
}

void Draw::Line(Vector3 from, Vector3 to, Colour colour, float seconds) {
    ShownLines().push_back({from, to, colour, Clock::Now() + seconds});
}

std::span<const DebugLine> Draw::Lines() {
    return ShownLines();
}

std::span<const DrawItem> Draw::Frame() {
    return Recording::Finished().items;
}

std::span<const DrawPass> Draw::Passes() {
    return Recording::Finished().passes;
}

std::span<const RenderCommand> Draw::Commands() {
    return Recording::Finished().commands;
}

void Draw::Clear() {
    lines.clear();
    Recording::DropAll();
}

}  // namespace engine
