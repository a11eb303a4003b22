/*
 * Turns the bytes of asset files into objects, with one loader function for each extension. Kinds
 * whose fields match their JSON go through Filled, materials through a record with property names,
 * and pictures and texts take the bytes over directly. While JSON is read, each path in it is
 * resolved through the AssetFile, which may load further files before the first one is finished.
 */
#include "engine/assets/AssetLoaders.h"

#include "engine/assets/AssetShelf.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/Material.h"
#include "engine/assets/Mesh.h"
#include "engine/assets/Sprite.h"
#include "engine/core/json/Json.h"

#include <fmt/format.h>
#include <map>

namespace engine {
namespace {

// A .mat file: properties have names there, and numbers at run time.
struct MaterialFile {
    std::string name;
    Weak<Shader> shader;
    // Stays empty when the file gives none, which LoadMaterial must tell apart from a written 0.
    std::optional<int> renderQueue;
    std::vector<std::string> keywords;
    std::map<std::string, int> ints;
    std::map<std::string, float> floats;
    std::map<std::string, Vector4> vectors;
    std::map<std::string, Colour> colours;
    std::map<std::string, Weak<Texture>> textures;
};
// Boost.Describe knows only the members in this list, so a new field has to be added here as well.
BOOST_DESCRIBE_STRUCT(MaterialFile, (), (name, shader, renderQueue, keywords, ints, floats, vectors, colours, textures))

JsonRules RulesOf(const AssetFile& file) {
    // The rules refer to the file and must not outlive it. Resolve throws when nothing of the
    // accepted kind is found, and that fails the load of the file that holds the path.
    return {.strict = true, .resolve = [&file](std::string_view path, const Shape& shape) -> Value {
                return &file.Resolve(path, [&shape](EngineObject& asset) { return shape.Accepts(&asset); });
            }};
}

Ref<EngineObject> Filled(Ref<Asset> asset, const TypeInfo& type, const boost::json::value& json, AssetFile& file) {
    // Published before the fields are read, so that files can refer to each other in a circle. If
    // a.asset names b.asset and that names a.asset again, b gets this very object. OnLoaded of b
    // then runs while a is still half filled.
    file.Publish(asset);
    FromJson(json, type, type.AddressOf(*asset), RulesOf(file));
    asset->OnLoaded();
    return asset;
}

template <class T>
Ref<EngineObject> LoadRecord(AssetFile& file) {
    return Filled(MakeRef<T>(), TypeOf<T>(), ParseJson(AsText(file.bytes)), file);
}

Ref<EngineObject> LoadRecordOfNamedType(AssetFile& file) {
    const boost::json::value json = ParseJson(AsText(file.bytes));
    const boost::json::value* member = json.is_object() ? json.get_object().if_contains("type") : nullptr;
    if (!member || !member->is_string()) throw std::runtime_error("the member \"type\" is missing");

    const std::string_view name = member->get_string();
    const TypeInfo* type = Types::Find(name);
    // The type must derive from Asset, since Filled publishes the object and calls OnLoaded on it.
    if (!type || !type->Is(TypeOf<Asset>())) throw std::runtime_error(fmt::format("\"{}\" is no kind of asset", name));
    return Filled(RefCast<Asset>(type->Make()), *type, json, file);
}

Ref<EngineObject> LoadMaterial(AssetFile& file) {
    const auto material = MakeRef<Material>();
    file.Publish(material);  // the search for a texture may load a namesake that needs this material

    MaterialFile record;
    FromJson(ParseJson(AsText(file.bytes)), record, RulesOf(file));

    if (!record.name.empty()) material->name = record.name;
    material->shader = record.shader;
    // The file's own queue beats the shader's, and without either the material keeps its default.
    // With 3000 in the shader and 3100 in the file the result is 3100.
    if (record.shader) material->renderQueue = record.shader->renderQueue;
    material->renderQueue = record.renderQueue.value_or(material->renderQueue);
    for (const std::string& keyword : record.keywords) material->SetKeyword(keyword, true);
    const auto setAll = [&material](const auto& values) {
        for (const auto& [name, value] : values) material->values.Set(Shader::PropertyId(name), value);
    };
    setAll(record.ints);
    setAll(record.floats);
    setAll(record.vectors);
    setAll(record.colours);
    setAll(record.textures);
    return material;
}

Ref<EngineObject> LoadTexture(AssetFile& file) {
    // The bytes are moved out, so file.bytes must not be used after this.
    return Texture2D::FromFile(std::move(file.bytes));
}

Ref<EngineObject> LoadText(AssetFile& file) {
    return MakeRef<TextAsset>(std::move(file.bytes));
}

}  // namespace

std::vector<AssetLoader>& AssetLoaders() {
    // The order counts: AssetShelf::Load takes the first file of a name that fits, while
    // Bundle::Get takes the last. A kind that is built from others, as a material is from
    // textures, therefore stands after them.
    static std::vector<AssetLoader> loaders = {
        {".tex", LoadTexture},
        {".png", LoadTexture},
        {".jpg", LoadTexture},
        {".bytes", LoadText},
        {".txt", LoadText},
        {".json", LoadText},
        {".shader", LoadRecord<Shader>},
        {".mat", LoadMaterial},
        {".spriteatlas", LoadRecord<Atlas>},
        {".asset", LoadRecordOfNamedType},
    };
    return loaders;
}

void AddAssetTypes() {
    // LoadRecordOfNamedType finds its types by name, so this has to run before the first .asset
    // file is loaded.
    Types::Add<Asset, DataAsset, TextAsset, AudioClip, Font, ShaderVariants, LightProbes, Texture, Texture2D,
               RenderTexture, TextureFormat, FilterMode, WrapMode, Sprite, Atlas, AtlasEntry, Mesh, Shader, Material,
               Bundle>();
}

}  // namespace engine
