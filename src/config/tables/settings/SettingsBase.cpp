#include "config/tables/settings/SettingsBase.h"

namespace game {
namespace {

using engine::FieldInfo;
using engine::TypeInfo;

struct StaticField {
    const TypeInfo& values;
    const FieldInfo& field;
    void* (*current)();
};

struct StaticFields {
    std::deque<StaticField> members;  // what the infos point at
    std::vector<FieldInfo> infos;
};

void* AddressOf(const void* member, void*) {
    const auto& [values, field, current] = *static_cast<const StaticField*>(member);
    return values.Address(current(), field);
}

}  // namespace

void AddAsStaticFields(TypeInfo::Facts& facts, const TypeInfo& values, void* (*current)()) {
    const auto fields = std::make_shared<StaticFields>();
    fields->infos.assign(facts.fields.begin(), facts.fields.end());
    for (const FieldInfo& field : values.Fields()) {
        fields->members.push_back({values, field, current});
        FieldInfo& info = fields->infos.emplace_back(field);
        info.isStatic = true;
        info.member = &fields->members.back();
        info.address = AddressOf;
    }
    facts.fields = fields->infos;
    KeepForever(fields);
}

}  // namespace game
