#pragma once

#include <angelscript.h>

#include <unordered_set>

namespace engine::script {

// The engine ends an object that could be in a cycle only when it comes by and finds that nobody else holds it. What
// that held is then unheld too, but the engine may just have passed it: of a long chain it would end one object on each
// of its rounds. So while one of these lives, its thread notes which objects lose their last holder but the engine.
class UnheldObjects {
public:
    UnheldObjects();
    ~UnheldObjects();
    UnheldObjects(const UnheldObjects&) = delete;
    UnheldObjects& operator=(const UnheldObjects&) = delete;

    // Runs their destructors and releases what they hold, and so on down the chain. The engine finds them empty.
    void Empty();

private:
    std::unordered_set<AngelScript::asIScriptObject*> _objects;
};

}  // namespace engine::script
