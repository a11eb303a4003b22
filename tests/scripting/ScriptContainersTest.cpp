#include "ScriptingTest.h"
#include "collections/ILDictionary.h"
#include "engine/core/TypeOf.h"

namespace game {
namespace {

struct Treasury : Object {
    ILDictionary<int64_t, ILDictionary<std::string, int>> vaults{{1, {{"gold", 5}}}};
    ILDictionary<int, int> copied;
    BOOST_DESCRIBE_CLASS(Treasury, (), (vaults, copied), (), ())
};

class ScriptContainersTest : public ScriptingTest {
protected:
    void Run(const std::string& statements, const std::string& declarations = {}) {
        engine::Types::Add<Treasury>();
        EXPECT_EQ(support::FailureOf([&] { Compile(declarations + "void Main() {" + statements + "}"), Call("Main"); }),
                  "");
    }
};

TEST_F(ScriptContainersTest, ScriptsMakeDictionariesAndUseNativeOnes) {
    Run(R"(
        ILDictionary d(8);
        d.Add(1, "a"); d.Add(2, "b"); d.Add(3, "c"); d.Add(1, "again");
        d.Remove(2); d.Remove(1); d[4] = "d";
        Check(join(d.KeyList(), "") + join(d.ToList(), "") == "43dc" && d.Key(0) == 4 && d.At(1) == "c");
        string text;
        Check(d.TryGetValue(int64(3), text) && text == "c" && !d.ContainsKey(1) && d[1].IsNone());
        d.defaultValue = "none";
        Check(ILDictionary(d)[1] == "none");

        ILDictionary outer;
        outer[0] = d;
        Check(cast<ILDictionary>(outer[0]) is d);

        ILDictionary parsed = CommonUtil::ParseToIntIntDictionary("1;2|3;4", "|"[0], ";"[0]);
        parsed[9] = int(parsed[9]) + 1;
        Check(parsed.Count() == 3 && parsed[9] == 1);

        Treasury treasury;
        ILDictionary@ vault = treasury.vaults[1];
        vault.Add("wood", 2);
        Check(vault["stone"] == 0 && treasury.vaults[2].IsNone() && cast<ILDictionary>(treasury.vaults.At(0)).Count() == 2);
        treasury.copied = parsed;
        Check(treasury.copied[3] == 4);)");
}

}  // namespace
}  // namespace game
