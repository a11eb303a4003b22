#include "engine/script/machine/translation/ProcessCopy.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>
#include <stdexcept>

namespace engine::script {
namespace {

TEST(ProcessCopyTest, TellsWhatTheWorkHasToldHoweverItEnds) {
    using End = ProcessCopy::End;
    const std::tuple<End, void (*)()> cases[] = {
        {End::Done, [] {}},
        {End::Crashed, [] { std::abort(); }},
        {End::Crashed, [] { throw std::runtime_error("lost"); }},
        {End::Stuck, [] { pause(); }},
        {End::Stuck, [] { raise(SIGKILL); }},
    };
    const Bytes much(100'000, std::byte(7));
    for (const auto& [end, last] : cases) {
        const auto outcome = ProcessCopy::Do(
            [&] {
                ProcessCopy::Reach(1);
                ProcessCopy::Tell(much);
                ProcessCopy::Reach(2);
                last();
            },
            1);
        EXPECT_EQ(outcome.end, end);
        EXPECT_EQ(outcome.told, much);
        EXPECT_EQ(outcome.place, 2u);
    }
}

}  // namespace
}  // namespace engine::script
