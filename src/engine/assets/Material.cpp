/*
 * Keeps a shader's values under numeric ids and turns them into the kind that a reader asks for. A
 * name gets its id from one table for the whole run; the material's accessors look the id up
 * there, then read or write its Properties. Texture scale and offset share one stored vector, so
 * setting either reads the other first.
 */
#include "engine/assets/Material.h"

#include "engine/assets/Assets.h"

namespace engine {
namespace {

constexpr std::string_view mainTexture = "_MainTex";

int TilingId(std::string_view texture) {
    return Shader::PropertyId(std::string(texture) + "_ST");
}

template <class T>
T Zero() {
    if constexpr (std::same_as<T, Colour>) return Colour::Clear();
    return T{};
}

// Tried from the top. Float to int comes before the general case, which would accept it too, as
// the language converts it implicitly. That case takes implicit conversions only, so an int never
// turns into a vector of that length.
template <class To, class From>
To Convert(const From& value) {
    if constexpr (std::same_as<To, int> && std::same_as<From, float>) {
        return Truncate(value);
    } else if constexpr (std::same_as<To, Colour> && std::same_as<From, Vector4>) {
        return Colour::FromVector(value);
    } else if constexpr (std::same_as<To, Vector4> && std::same_as<From, Colour>) {
        return value.ToVector();
    } else if constexpr (std::is_convertible_v<From, To>) {
        return value;
    } else {
        return Zero<To>();
    }
}

}  // namespace

template <class T>
T Properties::Get(int id) const {
    const Property* found = Find(id);
    if (!found) return Zero<T>();
    return std::visit([](const auto& value) { return Convert<T>(value); }, *found);
}

// The body of Get is visible in this file only, so other files link to these; a further T needs
// its line here.
template int Properties::Get(int) const;
template float Properties::Get(int) const;
template Vector4 Properties::Get(int) const;
template Colour Properties::Get(int) const;
template Texture* Properties::Get(int) const;
template std::vector<float> Properties::Get(int) const;
template std::vector<Vector4> Properties::Get(int) const;

void Properties::SetFloats(int id, std::span<const float> values) {
    Property& property = Place(id);
    // Only another kind is replaced, so that assign can reuse the vector's memory while the count
    // fits.
    if (!std::holds_alternative<std::vector<float>>(property)) property = std::vector<float>();
    std::get<std::vector<float>>(property).assign(values.begin(), values.end());
}

const Properties::Property* Properties::Find(int id) const {
    const auto found = std::ranges::find(_values, id, &std::pair<int, Property>::first);
    return found == _values.end() ? nullptr : &found->second;
}

Properties::Property& Properties::Place(int id) {
    const auto found = std::ranges::find(_values, id, &std::pair<int, Property>::first);
    // A new entry starts as the int 0, for the caller to overwrite. Adding one may move the list,
    // which ends earlier references and pointers into it.
    return (found == _values.end() ? _values.emplace_back(id, 0) : *found).second;
}

int Shader::PropertyId(std::string_view name) {
    static std::mutex mutex;  // guards ids
    static std::map<std::string, int, std::less<>> ids;
    const std::lock_guard lock(mutex);
    if (const auto known = ids.find(name); known != ids.end()) return known->second;
    // Ids count from 1 in order of first use, so 0 belongs to no name. The lock spans search and
    // insertion, or two new names could get the same number.
    return ids.emplace(name, ids.size() + 1).first->second;
}

Shader* Shader::Find(std::string_view name) {
    EngineObject* loaded =
        Assets::FindLoaded([name](EngineObject& asset) { return asset.name == name && IsA<Shader>(asset); });
    return loaded ? static_cast<Shader*>(loaded) : Assets::Load<Shader>("Shaders/" + std::string(name));
}

bool Shader::Has(int id) const {
    return std::ranges::any_of(properties, [id](const std::string& property) { return PropertyId(property) == id; });
}

Material::Material(Shader* drawnWith) : shader(drawnWith), renderQueue(drawnWith ? drawnWith->renderQueue : 2000) {}

void Material::SetKeyword(std::string_view keyword, bool on) {
    if (on) {
        _keywords.emplace(keyword);
    } else {
        _keywords.erase(std::string(keyword));
    }
}

Texture* Material::MainTexture() const {
    // Looked up once, as a name's id stays the same.
    static const int id = Shader::PropertyId(mainTexture);
    return values.Get<Texture*>(id);
}

void Material::SetMainTexture(Texture* texture) {
    values.Set(Shader::PropertyId(mainTexture), texture);
}

Vector2 Material::TextureScale(std::string_view texture) const {
    const Vector4 tiling = Tiling(texture);
    return {tiling.x, tiling.y};
}

Vector2 Material::TextureOffset(std::string_view texture) const {
    const Vector4 tiling = Tiling(texture);
    return {tiling.z, tiling.w};
}

void Material::SetTextureScale(std::string_view texture, Vector2 scale) {
    const Vector2 offset = TextureOffset(texture);
    values.Set(TilingId(texture), Vector4{scale.x, scale.y, offset.x, offset.y});
}

void Material::SetTextureOffset(std::string_view texture, Vector2 offset) {
    const Vector2 scale = TextureScale(texture);
    values.Set(TilingId(texture), Vector4{scale.x, scale.y, offset.x, offset.y});
}

Vector4 Material::Tiling(std::string_view texture) const {
    const int id = TilingId(texture);
    // Get would read an absent vector as zeros, and so as a scale of 0.
    return values.Contains(id) ? values.Get<Vector4>(id) : Vector4{1, 1, 0, 0};
}

}  // namespace engine
