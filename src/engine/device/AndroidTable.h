#pragma once

#include "engine/device/Android.h"

#include <map>

namespace engine {

// Stands in for the Android side: records each call, and answers from what was put in, by class and member name.
// Every class exists and can be made; an unknown method or field is an AndroidError.
class AndroidTable : public AndroidSide {
public:
    static constexpr const char* activity = "Activity";   // the class name of Android::Activity()
    static constexpr const char* constructor = "<init>";  // the method name under which New is recorded and answered

    struct Record {
        std::string className;
        std::string method;
        std::vector<Value> arguments;
    };

    // A later one replaces an earlier one. A handler may throw.
    void Answer(std::string_view className, std::string_view method, Value result = {});
    void Handle(std::string_view className, std::string_view method, Callback handler);
    void SetField(std::string_view className, std::string_view field, Value value);

    // In order, the failed ones too. At least the last thousand: some are made in every frame.
    const std::vector<Record>& Calls() const { return _calls; }
    std::vector<Record> CallsOf(std::string_view method) const;
    void ClearCalls() { _calls.clear(); }

    Ref<AndroidObject> Class(std::string_view name) override;
    Ref<AndroidObject> Activity() override { return Class(activity); }
    Ref<AndroidObject> New(std::string_view className, std::span<const Value> arguments) override;
    Value Call(AndroidObject& object, std::string_view method, std::span<const Value> arguments) override;
    Value Get(AndroidObject& object, std::string_view field) override;

private:
    Callback Note(std::string_view className, std::string_view method, std::span<const Value> arguments);

    // By "class.member".
    std::map<std::string, Callback> _methods;
    std::map<std::string, Value> _fields;
    std::vector<Record> _calls;
};

}  // namespace engine
