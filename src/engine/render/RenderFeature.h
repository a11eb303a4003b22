#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"

#include <span>
#include <string>
#include <vector>

namespace engine {

class Camera;
struct DrawItem;

BOOST_DEFINE_ENUM_CLASS(RenderPassEvent, BeforeRendering, BeforeOpaques, AfterOpaques, BeforeTransparents,
                        AfterTransparents, AfterRendering)
BOOST_DEFINE_ENUM_CLASS(QueueKind, Opaque, Transparent)  // render queues up to 2500, and above

struct RenderFilter {
    QueueKind queues = QueueKind::Opaque;
    uint32_t layers = 0;
};
BOOST_DESCRIBE_STRUCT(RenderFilter, (), (queues, layers))

struct RenderCommand {
    enum class Kind { TakeTexture, SetTarget, Clear, DrawRenderers, SetGlobalTexture, ReleaseTexture };

    Kind kind;
    const Camera* camera;
    int texture = 0;  // a property id

    std::span<const std::string_view> shaderPasses = {};
    QueueKind sorting = QueueKind::Opaque;
    int itemCount = 0;  // how many of the camera's passed the filter
};

// What a pass asks of one camera's drawing. It is recorded, for Draw::Commands; no display shows it.
class Commands {
public:
    Commands(const Camera& camera, std::span<const DrawItem> culled, std::vector<RenderCommand>& record)
        : _camera(camera), _culled(culled.data()), _culledCount(culled.size()), _record(record) {}

    // Temporary textures have the size of the camera's picture, and go by property id.
    void TakeTexture(int id) { Add(RenderCommand::Kind::TakeTexture, id); }
    void SetTarget(int id) { Add(RenderCommand::Kind::SetTarget, id); }
    void Clear() { Add(RenderCommand::Kind::Clear, 0); }
    void SetGlobalTexture(int id) { Add(RenderCommand::Kind::SetGlobalTexture, id); }
    void ReleaseTexture(int id) { Add(RenderCommand::Kind::ReleaseTexture, id); }

    // The names aren't copied: give a constant list.
    void DrawRenderers(RenderFilter filter, std::span<const std::string_view> shaderPasses, QueueKind sorting);

private:
    void Add(RenderCommand::Kind kind, int texture) { _record.push_back({kind, &_camera, texture}); }

    const Camera& _camera;
    const DrawItem* _culled;
    size_t _culledCount;
    std::vector<RenderCommand>& _record;
};

// A camera configures and executes its passes in the order of their events, then cleans up after all of them.
class RenderPass : public Object {
public:
    virtual void Configure(Commands&) {}
    virtual void Execute(Commands& commands) = 0;
    virtual void CleanUp(Commands&) {}

    RenderPassEvent event = RenderPassEvent::AfterOpaques;
};

// Adds passes to the drawing of the cameras that list it.
class RenderFeature : public Object {
public:
    std::string name;
    bool active = true;

    // For the frame loop.
    static void RunAll(Camera& camera, std::span<const DrawItem> culled, std::vector<RenderCommand>& record);

protected:
    virtual void Create() {}  // once, before its first use
    virtual void AddPasses(Camera&, std::vector<Ref<RenderPass>>& /*queue*/) {}

private:
    bool _created = false;

    BOOST_DESCRIBE_CLASS(RenderFeature, (), (name, active), (), ())
};

}  // namespace engine
