#include "ui/views/SmallComponents.h"

#include "engine/canvas/Pointer.h"
#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "engine/widgets/WidgetListener.h"
#include "foundation/scene/Live.h"
#include "foundation/text/Parse.h"
#include "ui/root/UIManager.h"
#include "ui/util/UIUtil.h"
#include "ui/widgets/canvas/EventTriggerListener.h"

namespace game {
namespace {

// Reads the parts of a coordinate off the front of a text. White space may stand before each but the first.
struct CoordinateReader {
    bool Take(std::string_view oneOf) {
        rest = engine::TrimStart(rest);
        const bool found = !rest.empty() && oneOf.find(rest.front()) != oneOf.npos;
        if (found) rest.remove_prefix(1);
        return found;
    }

    bool TakeDigits(std::string_view& digits) {
        rest = engine::TrimStart(rest);
        digits = rest.substr(0, rest.find_first_not_of("0123456789"));
        rest.remove_prefix(digits.size());
        return !digits.empty();
    }

    bool TakeAxis(std::string_view letters, std::string_view& digits) {
        if (!Take(letters)) return false;
        Take(":");
        return TakeDigits(digits);
    }

    bool Read(bool lettered) {
        return lettered ? TakeAxis("xX", x) && TakeAxis("yY", y) : TakeDigits(x) && Take(",") && TakeDigits(y);
    }

    std::string_view rest, x = {}, y = {};
};

// Whether it has ended the pass.
bool PassReleaseTo(SceneObject& hit, const engine::PointerData& data) {
    const Transform* parent = hit.transform->Parent();
    const bool isItem = hit.name == "BattleItemClick";
    const bool isOpponent = !isItem && parent && parent->sceneObject->name == "npcGroupClick";
    const Weak object = &hit;
    if (isItem || isOpponent) {
        const Weak listener = (isItem ? hit : *parent->sceneObject).Get<EventTriggerListener>();
        if (!listener) return true;
        isItem ? listener->OnPointerClick(data) : listener->OnPointerDown(data);
        if (isOpponent && listener) listener->OnPointerUp(data);
    }
    engine::Pointer::Execute(object, engine::PointerEventKind::Up, data);
    return isItem || isOpponent;
}

}  // namespace

bool CoordinateLabelEventGenerator::TryGetCoordinateFromString(std::string_view text, Vector2Int& coordinate,
                                                               std::string& match) {
    coordinate = {};
    match.clear();
    for (const bool lettered : {false, true}) {
        const std::string_view starts = lettered ? "xX" : "0123456789";
        for (size_t at = text.find_first_of(starts); at != text.npos; at = text.find_first_of(starts, at + 1)) {
            CoordinateReader reader{text.substr(at)};
            if (!reader.Read(lettered)) {
                at += lettered ? 0 : reader.x.size() - 1;
                continue;
            }
            const auto x = TryParse<int32_t>(reader.x), y = TryParse<int32_t>(reader.y);
            if (!x || !y) return false;
            coordinate = {*x, *y};
            match = text.substr(at, text.size() - at - reader.rest.size());
            return true;
        }
    }
    return false;
}

std::string CoordinateLabelEventGenerator::FormatCoordinateInString(std::string_view text) {
    Vector2Int coordinate;
    std::string match, formatted;
    if (!TryGetCoordinateFromString(text, coordinate, match)) return std::string(text);
    for (size_t at; (at = text.find(match)) != text.npos; text.remove_prefix(at + match.size())) {
        formatted.append(text.substr(0, at)).append(UIUtil::GetUILabelCoordinateString(coordinate));
    }
    return formatted.append(text);
}

void CoordinateLabelEventGenerator::OnStarted() {
    SceneObject& object = *Live(label.Get()).sceneObject;
    engine::MakeTouchable(object);
    engine::WidgetListener::Get(&object)->onClick.Add(this, &CoordinateLabelEventGenerator::OnLabelClick);
}

void CoordinateLabelEventGenerator::OnLabelClick(SceneObject*) {
    Vector2Int coordinate;
    std::string match;
    if (TryGetCoordinateFromString(label->Text(), coordinate, match)) onCoordinateClick.Raise(coordinate);
}

void ItemUsePost::OnPointerUp(const engine::PointerData& data) {
    if (std::exchange(_passing, true)) return;  // another cover has handed it back
    const auto hits = engine::Pointer::Hits(data);
    const bool stays =
        std::ranges::any_of(std::vector<Weak<SceneObject>>(hits.begin(), hits.end()), [&](SceneObject* hit) {
            bool ended = true;
            engine::Guarded([&] { ended = hit && hit != sceneObject && PassReleaseTo(*hit, data); });
            return ended;
        });
    _passing = false;
    if (stays) return;
    ShowPart(sceneObject, false);
    OnPassEvent.Raise();
}

void ParticleAdapter::OnStarted() {
    for (Transform* effect : particles) {
        if (!effect) continue;
        effect->SetLocalScale(effect->LocalScale() * (originalHeight / float(Live(UIManager::instance()).kitHeight)));
    }
}

void UIGeneralSpriteName::OnStarted() {
    if (!UnSelect_Name.empty()) SetPartSprite(spriteUnselect, UnSelect_Name);
    if (!Select_Name.empty()) SetPartSprite(spriteSelect, Select_Name);
}

}  // namespace game
