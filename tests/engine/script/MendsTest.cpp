#include "engine/script/machine/translation/Mends.h"

#include "engine/script/machine/translation/ProcessCopy.h"
#include "support/Scripts.h"

#include <gtest/gtest.h>

namespace engine::script {
namespace {

// What goes wrong may crash, or never end.
bool Holds(const std::string& statements, std::optional<Mend> without = {}) {
    const auto run = [&] {
        leftOut = without;
        Domain domain;
        support::CompileScript(domain, R"(
            class Mail {
                int age;
                Mail(int years = 5) { age = years; }
                bool opEquals(const Mail&in other) const { return age == other.age; }
            }
            int AgeOf(const Mail&in mail) { return mail.age; }
            Mail@ oldest;
            int Note(Mail@&in mail) { @oldest = mail; return AgeOf(mail); }
            int CountOf(const List@&in list) { return list.Count(); }
            int Divide(int64, int64, int64, int64, int number, int by) { return number / by; }
            void Try() {)" + statements + "}");
        support::CallScript(domain, "Try");
        ProcessCopy::Tell(AsBytes("holds"));
    };
    return AsText(ProcessCopy::Do(run).told) == "holds";
}

TEST(MendsTest, EachIsStillNeeded) {
    const std::pair<Mend, const char*> cases[] = {
        {Mend::HandleReference, "Check(Note(Mail(7)) == 7 && oldest.age == 7);"},
        {Mend::HandleArgument,
         "List list = {Mail(7)}; array<Mail@> mails; mails.insertLast(list[0]); Check(mails[0].age == 7);"},
        {Mend::HandleArgument, "array<int> numbers = {1, 2}; Check(CountOf(numbers) == 2);"},
        {Mend::ChosenHandle, "bool isNew = true; Mail@ a = Mail(7), b = Mail(); Check(AgeOf(isNew ? a : b) == 7);"},
        {Mend::CastOperand, "List list = {Mail(7)}; Check(cast<Mail>(list[0]) == Mail(7));"},
        {Mend::LowestNumber, "int64 lowest = -9223372036854775808; Check(lowest < 0);"},
        {Mend::Fraction, "Check(Math::Ceiling(10 * 0.3) == 3 && 0.3 == parseFloat('0.3') && 1e-2f == 0.01f);"},
        {Mend::TryVariables, R"(
            { Mail@ first = Mail(); }
            try { Mail@ second = Mail(); Divide(0, 0, 0, 0, 1, 0); } catch {}
            Mail@ none;
            Check(none is null);)"},
        {Mend::TryStack, R"(
            int caught = 0;
            for (int i = 0; i < 100000; ++i) { try { Divide(0, 0, 0, 0, i, 0); } catch { ++caught; } }
            Check(caught == 100000);)"},
    };
    for (const auto& [mend, statements] : cases) {
        EXPECT_TRUE(Holds(statements)) << statements;
        EXPECT_FALSE(Holds(statements, mend)) << "the engine can do this by itself now: " << statements;
    }
}

}  // namespace
}  // namespace engine::script
