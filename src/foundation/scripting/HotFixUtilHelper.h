#pragma once

#include "foundation/Engine.h"
#include "foundation/scripting/ScriptCalls.h"

namespace engine {
class TypeInfo;
}

namespace game {

// Reaches the static members of script classes by name, in HotFixFacade's domain. Main thread only.
//
// Each name is looked up once and the answer kept, also when it is "none". A class that the scripts lack is a
// std::out_of_range, each time; what a script throws reaches the caller.
class HotFixUtilHelper {
public:
    // Forgets all that was looked up.
    static void Init();

    // How the game calls scripts. What they throw reaches the caller of Ask. Tell, for who waits for no answer, logs
    // whatever goes wrong, and returns whether all went well.
    static Value Ask(ScriptCall call, std::initializer_list<Value> param = {}) {
        return InvokeMethod(call.className, call.methodName, param);
    }
    static bool Tell(ScriptCall call, std::initializer_list<Value> param = {});

    // For methods that only tools and tests know. A missing method does nothing and gives none. The first call of a
    // name chooses the overload, by the number of its arguments, for all later ones.
    static Value InvokeMethod(std::string_view className, std::string_view methodName, std::span<const Value> param);
    static Value InvokeMethod(std::string_view className, std::string_view methodName,
                              std::initializer_list<Value> param = {}) {
        return InvokeMethod(className, methodName, std::span(param));
    }

    // A missing one is an engine::ScriptError, a value of another kind an engine::ValueError. None reads as T().
    template <class T = Value>
    static T GetField(std::string_view className, std::string_view fieldName) {
        static_assert(!std::same_as<T, std::string_view>, "the text would be gone");
        const Value value = Read(className, fieldName);
        return value.IsNone() ? T() : value.As<T>();
    }
    static void SetField(std::string_view className, std::string_view fieldName, const Value& value);

    // A variable and a get_/set_ pair are found alike.
    template <class T = Value>
    static T GetProperty(std::string_view className, std::string_view propertyName) {
        return GetField<T>(className, propertyName);
    }
    static void SetProperty(std::string_view className, std::string_view propertyName, const Value& value) {
        SetField(className, propertyName, value);
    }

    // A listed native type, or null: script classes have no such description.
    static const engine::TypeInfo* GetClassType(std::string_view className);

private:
    static Value Read(std::string_view className, std::string_view fieldName);
};

}  // namespace game
