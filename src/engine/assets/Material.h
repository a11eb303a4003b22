#pragma once

#include "engine/assets/Texture.h"

#include <map>
#include <set>
#include <variant>

namespace engine {

// Values for a shader, by property id. One that is absent or of another kind reads as zero or null; a colour and a
// vector count as one kind, as do int and float.
class Properties {
public:
    using Property = std::variant<int, float, Vector4, Colour, Weak<Texture>, std::vector<float>, std::vector<Vector4>>;

    // T: int, float, Vector4, Colour, Texture*, std::vector<float>, std::vector<Vector4>
    template <class T>
    T Get(int id) const;
    void Set(int id, Property value) { Place(id) = std::move(value); }

    // For each frame: this, and assigning a whole set, use the memory that is there.
    void SetFloats(int id, std::span<const float> values);

    const Property* Find(int id) const;
    bool Contains(int id) const { return Find(id) != nullptr; }
    bool Empty() const { return _values.empty(); }
    void Clear() { _values.clear(); }

private:
    Property& Place(int id);

    std::vector<std::pair<int, Property>> _values;  // a handful
};

// A way to draw, known here by the properties that it declares and the few flags that the display follows.
class Shader : public Asset {
public:
    // The same for a name during the whole run, and never negative. Any thread.
    static int PropertyId(std::string_view name);

    // A loaded shader of that name, else the packaged one at "Shaders/" + name; null when there is neither.
    static Shader* Find(std::string_view name);

    bool Has(int id) const;

    std::vector<std::string> properties;
    int renderQueue = 2000;
    bool drawn = true;         // false for an effect that the display can't show, and that would hide what is below
    bool additive = false;     // adds its light to what is below
    bool facesCamera = false;  // the mesh keeps its place and size, but its x and y follow the screen's

    // What all shaders see. Recorded.
    static inline Properties globals;
    static inline std::set<std::string, std::less<>> globalKeywords;

private:
    BOOST_DESCRIBE_CLASS(Shader, (Asset),
                         (PropertyId, Find, Has, properties, renderQueue, drawn, additive, facesCamera), (), ())
};

// A shader with its values. A change shows on all who share the material.
class Material : public Asset {
public:
    explicit Material(Shader* drawnWith = nullptr);
    Material(const Material&) = default;

    // Asks the shader's declaration, not what was set.
    bool Has(int id) const { return shader && shader->Has(id); }

    void SetKeyword(std::string_view keyword, bool on);
    bool HasKeyword(std::string_view keyword) const { return _keywords.contains(keyword); }

    // `values` by name.
    float GetFloat(std::string_view property) const { return values.Get<float>(Shader::PropertyId(property)); }
    Colour GetColour(std::string_view property) const { return values.Get<Colour>(Shader::PropertyId(property)); }
    void SetFloat(std::string_view property, float value) { values.Set(Shader::PropertyId(property), value); }
    void SetColour(std::string_view property, Colour value) { values.Set(Shader::PropertyId(property), value); }

    Texture* MainTexture() const;  // "_MainTex"
    void SetMainTexture(Texture* texture);

    // Together they are the vector <texture>_ST: (1, 1, 0, 0) until it is set.
    Vector2 TextureScale(std::string_view texture) const;
    Vector2 TextureOffset(std::string_view texture) const;
    void SetTextureScale(std::string_view texture, Vector2 scale);
    void SetTextureOffset(std::string_view texture, Vector2 offset);

    Weak<Shader> shader;
    Properties values;
    int renderQueue;  // the shader's, at first

private:
    Vector4 Tiling(std::string_view texture) const;

    std::set<std::string, std::less<>> _keywords;

    BOOST_DESCRIBE_CLASS(Material, (Asset),
                         (Has, SetKeyword, HasKeyword, GetFloat, GetColour, SetFloat, SetColour, MainTexture,
                          SetMainTexture, TextureScale, TextureOffset, SetTextureScale, SetTextureOffset, shader,
                          renderQueue),
                         (), ())
};

}  // namespace engine
