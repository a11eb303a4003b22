#include "config/records/MetaBase.h"

#include "engine/core/types/Shape.h"
#include "foundation/log/OutputLogger.h"

namespace game {
namespace {

using engine::MethodInfo;
using engine::Shape;
using engine::ShapeKind;

using Rows = std::span<const IMeta* const>;

// What the look-ups of one class are made of. Their MethodInfos have it as their member.
struct Lookups {
    const Staged<LoadedRecords>& loads;
    Shape record;
    Shape list = {.kind = ShapeKind::List,
                  .element = &record,
                  .access = engine::shapeOf<Rows>->access,
                  .read = engine::shapeOf<Rows>->read};
    std::vector<MethodInfo> methods;
};

const LoadedRecords* Records(const void* member) {
    return static_cast<const Lookups*>(member)->loads.Current();
}

Value GetByNumber(const void* member, void*, const Value* arguments) {
    const LoadedRecords* records = Records(member);
    const IMeta* record = records ? records->Find(arguments[0].Number<int32_t>()) : nullptr;
    return record;
}

Value GetByText(const void* member, void*, const Value* arguments) {
    const std::type_info& recordClass = *static_cast<const Lookups*>(member)->record.type;
    return FindRecord(Records(member), arguments[0].As<std::string_view>(), recordClass);
}

Value Has(const void* member, void*, const Value* arguments) {
    return !arguments[0].As<std::string_view>().empty() && !GetByText(member, nullptr, arguments).IsNone();
}

Rows RowsOf(const void* member) {
    return Records(member) ? Rows(Records(member)->InOrder()) : Rows();
}

Value All(const void* member, void*, const Value*) {
    return engine::ToValue(RowsOf(member));
}

void* LocateAll(const void* member, void*, const Value*, MethodInfo::Room& room) {
    return new (&room) Rows(RowsOf(member));
}

Value Count(const void* member, void*, const Value*) {
    const LoadedRecords* records = Records(member);
    return records ? static_cast<int32_t>(records->InOrder().size()) : 0;
}

}  // namespace

const IMeta* FindRecord(const LoadedRecords* records, std::string_view id, const std::type_info& recordClass) {
    if (id.empty()) {
        OutputLogger::Error(
            fmt::format(" Trying to read is null or empty id from Meta [{}]  ", engine::NameOf(recordClass)));
        return nullptr;
    }
    return records ? records->Find(id) : nullptr;
}

void AddRecordLookups(engine::TypeInfo::Facts& facts, const Staged<LoadedRecords>& loads,
                      bool (*isInstance)(const Value&)) {
    const std::shared_ptr<Lookups> lookups(new Lookups{loads,
                                                       {.kind = ShapeKind::Row,
                                                        .type = facts.id,
                                                        .isInstance = isInstance,
                                                        .read = engine::shapeOf<const IMeta*>->read}});
    lookups->methods.assign(facts.methods.begin(), facts.methods.end());

    const auto add = [&](std::string_view name, const Shape* result, std::span<const Shape* const> parameters,
                         auto call) {
        const auto hides = [&](const MethodInfo& own) {
            return own.name == name && own.parameters.size() == parameters.size();
        };
        if (std::ranges::any_of(facts.methods, hides)) return;
        lookups->methods.push_back({.name = name,
                                    .result = result,
                                    .parameters = parameters,
                                    .isStatic = true,
                                    .isPublic = true,
                                    .member = lookups.get(),
                                    .call = call,
                                    .locate = result == &lookups->list ? LocateAll : nullptr});
    };
    static constexpr const Shape* number[] = {engine::shapeOf<int32_t>};
    static constexpr const Shape* text[] = {engine::shapeOf<std::string_view>};
    for (const std::string_view name : {"Get", "GetMeta"}) {
        add(name, &lookups->record, number, GetByNumber);
        add(name, &lookups->record, text, GetByText);
    }
    add("HasMeta", engine::shapeOf<bool>, text, Has);
    add("array", &lookups->list, {}, All);
    add("GetMetaEnumerator", &lookups->list, {}, All);
    add("GetMetaTotalCount", engine::shapeOf<int32_t>, {}, Count);

    facts.methods = lookups->methods;
    KeepForever(lookups);
}

}  // namespace game
