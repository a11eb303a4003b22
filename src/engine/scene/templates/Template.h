#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// Reads a tree of objects that stays outside the world, for World::Copy to make instances of. The asset store does the
// same with ".template" files. An unknown member, type or path is a JsonError that names template, object and member.
//
//     { "name": "Board", "active": true, "layer": "UI", "tag": "Main",
//       "position": [0, 0, 0], "rotation": [0, 0, 45], "scale": [1, 1, 1],
//       "components": [ { "type": "Spinner", "enabled": false, "speed": 3.5, "target": "content/title" } ],
//       "children": [ { "name": "content", "children": [ { "name": "title" } ] } ] }
//
// All but "name" may be left out. A component's other members are its described fields (one called "type" is written
// "type_"). A field names an object or component by its path from the root, "" being the root, with ":Type" behind it
// where the field's type doesn't say which; and an asset, another template too, by its path in the store.
//
// An object with "template": "UI/Button" begins as a copy of that template. Its other members change the copy: a
// component of a type, and a child of a name, that the copy has already mean that one.
Ref<SceneObject> MakeTemplate(std::string_view json);

// A ".scene" file: { "objects": [ ... ] }, each in the notation of a template.
class SceneFile : public EngineObject {
public:
    std::vector<Ref<SceneObject>> roots;

    BOOST_DESCRIBE_CLASS(SceneFile, (EngineObject), (), (), ())
};

// Tells the asset store how to read both kinds of file.
void AddTemplateLoaders();

}  // namespace engine
