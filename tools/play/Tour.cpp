#include "play/Tour.h"

#include "engine/core/Random.h"
#include "engine/device/Application.h"
#include "engine/display/Display.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "play/ConsoleView.h"
#include "puzzle/core/level/ZEraseRandom.h"
#include "resources/ResourceManager.h"

#include <fmt/format.h>
#include <malloc.h>

namespace play {
namespace {

using engine::Transform;
using engine::Value;
using game::HotFixUtilHelper;

// What a later round may have more: pools fill by chance, until each has held its most.
constexpr double tolerance = 0.1;
constexpr int pooledCopies = 4;  // of one template, each with a reference

// The game draws from the same numbers as a player who wanders, and at moments of its own. So each of his steps begins
// them anew: that brings the game of a seed back.
Value DrawAnew(uint32_t seed, std::span<const Value> step) {
    const uint32_t place = seed * 1'000'000 + step[0].As<int>();
    engine::Random::Seed(place);
    game::ZEraseRandom::Generator().SetSeed(static_cast<int>(place * 7919));  // next to a seed it draws nearly the same
    return {};
}

int CountObjects(const Transform& top) {
    int count = 1;
    for (int i = 0; i < top.ChildCount(); ++i) count += CountObjects(*top.Child(i));
    return count;
}

}  // namespace

Tour::Tour(const Options& options, engine::Display* display, ConsoleView& view)
    : _options(options), _display(display), _view(view) {}

void Tour::Frame() {
    if (engine::Application::IsQuitting()) return;
    if (_round == 0) return Begin();
    if (const auto name = HotFixUtilHelper::GetField<std::string>("Tour", "picture"); !name.empty()) SavePicture(name);
    if (HotFixUtilHelper::GetField<bool>("Tour", "isPutAway")) PutPhoneAway();
    if (HotFixUtilHelper::GetField<bool>("Tour", "isOver") || (_options.wanderSeed && _view.Errors() > 0)) Finish();
}

void Tour::Begin() {
    ++_round;
    if (_options.wanderSeed) {
        HotFixUtilHelper::SetField("Tour", "drawAnew",
                                   engine::Callback(std::bind_front(DrawAnew, *_options.wanderSeed)));
    }
    HotFixUtilHelper::InvokeMethod("Tour", "Begin");
}

void Tour::Finish() {
    const Remains left = Measure();
    _view.Step(fmt::format("Tour {}", _round),
               fmt::format("{} objects, {:.1f} MiB", left.objects, left.bytes / 1048576.0));
    if (const auto missed = HotFixUtilHelper::GetField<std::string>("Tour", "missed"); !missed.empty()) {
        _fault = fmt::format("the tour waited in vain at {}", missed);
    } else if (_round <= std::max(2, *_options.tours / 2)) {
        _filled = left;
    } else if (const std::string grown = WhatGrew(left); !grown.empty()) {
        _fault = fmt::format("tour {} has left more {} behind than those before", _round, grown);
    }
    if (_fault.empty() && _round < *_options.tours) return Begin();
    engine::Application::Quit();
}

// And takes it up again.
void Tour::PutPhoneAway() {
    engine::Application::Focus(false);
    engine::Application::Pause(true);
    engine::Application::Pause(false);
    engine::Application::Focus(true);
    HotFixUtilHelper::SetField("Tour", "isPutAway", false);
}

void Tour::SavePicture(const std::string& name) {
    if (_display && !_options.picture.empty()) _display->SavePicture(_options.picture / (name + ".png"));
    HotFixUtilHelper::SetField("Tour", "picture", std::string());
}

void Tour::CheckEnd() const {
    if (!_fault.empty()) throw std::runtime_error(_fault);
    if (const int errors = _view.Errors()) throw std::runtime_error(fmt::format("errors were logged: {}", errors));
}

std::string Tour::WhatGrew(const Remains& left) const {
    const auto grew = [](double before, double now) { return now > before * (1 + tolerance); };
    if (grew(_filled.objects, left.objects)) return "objects";
    if (grew(_filled.bytes, left.bytes)) return "memory";
    for (const auto& [name, count] : left.references) {
        const auto before = _filled.references.find(name);
        if (grew(before == _filled.references.end() ? 0 : before->second, count - pooledCopies)) {
            return fmt::format("references to {} ({})", name, count);
        }
    }
    return {};
}

Tour::Remains Tour::Measure() {
    Remains remains{.bytes = mallinfo2().uordblks, .references = game::ResourceManager::Instance().ReferenceCounts()};
    for (const Transform* root : engine::World::Roots()) remains.objects += CountObjects(*root);
    return remains;
}

}  // namespace play
