// What scripts write in one run of the game never reaches the next in the same process.

#include "boot/GameRun.h"
#include "engine/core/types/TypeInfo.h"
#include "support/Folders.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>

namespace game {
namespace {

using engine::Value;

void ForEachStaticNumber(const auto& visit) {
    for (const engine::TypeInfo* type : engine::Types::All()) {
        for (const engine::FieldInfo& field : type->Fields()) {
            const bool isWritten = field.isStatic && field.isPublic && field.Writable();
            if (!isWritten || field.shape->kind != engine::ShapeKind::Plain) continue;
            if (const Value value = type->Get(nullptr, field); value.If<int32_t>()) visit(*type, field, value);
        }
    }
}

TEST(Statics, BeginEachRunAnewWhateverScriptsHaveWritten) {
    const support::TemporaryFolder data;
    std::map<std::string, Value> first;
    for (int run = 0; run < 2; ++run) {
        const GameRun game(support::ContentFolder(), data.Path());
        ForEachStaticNumber([&](const engine::TypeInfo& type, const engine::FieldInfo& field, const Value& value) {
            const std::string name = fmt::format("{}.{}", type.Name(), field.name);
            EXPECT_EQ(first.try_emplace(name, value).first->second, value) << name;
            type.Set(nullptr, field, *value.If<int32_t>() ^ 1);
        });
    }
    EXPECT_GT(first.size(), 100u);
}

}  // namespace
}  // namespace game
