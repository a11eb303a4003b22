#include "engine/script/Adaptor.h"

#include "engine/core/types/TypeOf.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

#include <barrier>
#include <thread>

namespace engine {
namespace {

namespace Zoo {
struct IRanked : virtual Object {
    virtual int Rank(int depth) = 0;
    BOOST_DESCRIBE_CLASS(IRanked, (), (Rank), (), ())
};

class Animal : public IRanked {
public:
    Animal() {
        if (enrols) newest = this;
    }

    virtual std::string Greet(const std::string& whom) { return "hello " + whom; }
    virtual Animal* Child() const { return nullptr; }
    virtual std::string Follow(Animal*) { return "native"; }
    std::string GreetAll() { return Greet("all"); }
    int paws() const { return legs; }
    void set_paws(int paws) { legs = paws; }
    static void Meet() { meeting(); }

    static inline bool enrols = false;
    static inline Ref<Animal> newest;
    static inline std::function<void()> meeting;

protected:
    int legs = 4;

    BOOST_DESCRIBE_CLASS(Animal, (IRanked), (Greet, Child, Follow, GreetAll, paws, set_paws, Meet, newest), (legs), ())
};
}  // namespace Zoo

using Zoo::Animal;

class AnimalAdaptor : public Adaptor<Animal> {
    std::string Greet(const std::string& whom) override {
        return Override(
            "Greet", [&] { return Animal::Greet(whom); }, whom);
    }
    Animal* Child() const override {
        return Override("Child", [&] { return Animal::Child(); });
    }
    std::string Follow(Animal* other) override {
        return Override(
            Marked(Marking::ClassWide, "Follow"), [&] { return Animal::Follow(other); }, other);
    }
    int Rank(int depth) override { return Implement<int>({"Rank", "Zoo_IRanked_Rank"}, depth); }
};

class AdaptorTest : public testing::Test {
protected:
    void Compile(std::string text) {
        domain->AddBase<Animal, AnimalAdaptor>();
        support::CompileScript(*domain, std::move(text));
    }
    Ref<Animal> Make(std::string_view name) { return RefCast<Animal>(domain->Make(name)); }

    std::optional<Domain> domain{std::in_place};
};

TEST_F(AdaptorTest, OverridesRunAndReachTheNativeBody) {
    Compile(R"(
        class Plain : Base::Zoo::Animal {}
        class Dog : Base::Zoo::Animal {
            string Greet(const string&in whom) override {
                return Base::Zoo::Animal::Greet(whom) + " on " + legs;
            }
            int Rank(int depth) override {
                Zoo::IRanked@ self = this;
                return depth == 0 ? Base::Zoo::Animal::Rank(0) : 1 + self.Rank(depth - 1);
            }
            Zoo::Animal@ Child() const override { return Plain(); }
        }
        class Puppy : Dog { Puppy() { legs = 2; set_paws(paws() + 1); } }
        class Fish : Base::Zoo::Animal { int Zoo_IRanked_Rank(int) { return 9; } }
        string Identify(Zoo::IRanked@ ranked, Dog@ dog) {
            Check(cast<Dog>(ranked) is dog && cast<Fish>(ranked) is null);
            return dog.GreetAll();
        })");
    EXPECT_EQ(Make("Plain")->Greet("you"), "hello you");
    EXPECT_EQ(Make("Plain")->Rank(1), 0);
    EXPECT_EQ(Make("Fish")->Rank(1), 9);

    const Ref<Animal> puppy = Make("Puppy");
    EXPECT_EQ(puppy->Greet("you"), "hello you on 3");
    EXPECT_EQ(puppy->Rank(2), 2);
    EXPECT_EQ(puppy->Child()->Greet("me"), "hello me");
    EXPECT_EQ(support::CallScript(*domain, "Identify", {puppy, puppy}), Value("hello all on 3"));
}

TEST_F(AdaptorTest, AnExceptionLeavesOnlyALastingMarkSet) {
    Compile(R"(
        class Dog : Base::Zoo::Animal {
            string Greet(const string&in whom) override { Check(whom != "cat"); return "woof"; }
            int Rank(int depth) override { Check(depth > 0); return depth; }
            string Follow(Zoo::Animal@ other) override { Check(other !is null); return "behind " + other.Follow(this); }
        })");
    const Ref<Animal> dog = Make("Dog"), other = Make("Dog");
    EXPECT_THROW(dog->Greet("cat"), ScriptError);
    EXPECT_EQ(dog->Greet("you"), "hello you");
    EXPECT_EQ(other->Greet("you"), "woof");

    EXPECT_THROW(dog->Rank(0), ScriptError);
    EXPECT_EQ(dog->Rank(3), 3);

    EXPECT_THROW(dog->Follow(nullptr), ScriptError);
    EXPECT_EQ(dog->Follow(other.Get()), "behind native");  // the mark of its class covers the other too
}

TEST_F(AdaptorTest, EndlessRecursionSetsNoMarkWhereItEnds) {
    Compile(R"(
        class Hare : Base::Zoo::Animal {
            string Greet(const string&in) override { return "hop"; }
            int Rank(int depth) override {
                GreetAll();
                Zoo::IRanked@ self = this;
                return self.Rank(depth + 1);
            }
        })");
    const Ref<Animal> hare = Make("Hare");
    EXPECT_THAT(support::FailureOf([&] { hare->Rank(0); }), testing::HasSubstr("nested calls"));
    EXPECT_EQ(hare->Greet("you"), "hop");
}

TEST_F(AdaptorTest, AnObjectPassesForItsNativeBaseAlsoByReference) {
    Compile(R"(
        string Hear(Zoo::Animal@&in animal) {
            Zoo::Animal@ copy = animal;
            Zoo::IRanked@ ranked = copy;
            Value value = copy;
            Check(cast<Dog>(copy) is cast<Dog>(ranked) && value == copy && copy.Follow(animal) == "native");
            return animal.GreetAll();
        }
        class Dog : Base::Zoo::Animal {
            string Greet(const string&in) override { return "woof"; }
            void Join(array<Zoo::Animal@>@ pack) { pack.insertLast(this); }
        }
        void Main() {
            Dog first, second;
            array<Zoo::Animal@> pack(1, first);
            second.Join(pack);
            pack.insertAt(0, second);
            Check(pack[0] is pack[2] && pack.findByRef(first) == 1 && pack.findByRef(1, second) == 2);
            Check(cast<Dog>(pack[1]) is first && pack[2].GreetAll() == "woof" && Hear(first) == "woof");
        })");
    EXPECT_EQ(support::FailureOf([&] { support::CallScript(*domain, "Main"); }), "");
}

TEST_F(AdaptorTest, ASecondAdaptorIsRefused) {
    domain->AddBase<Animal, AnimalAdaptor>();
    EXPECT_THAT(support::FailureOf([&] { domain->AddBase<Animal, AnimalAdaptor>(); }),
                testing::HasSubstr("Zoo.Animal"));
}

TEST_F(AdaptorTest, AWarningNamesEachOverrideThatNativeCodeNeverCalls) {
    const support::LogCapture log;
    Compile(R"(
        class Dog : Base::Zoo::Animal {
            string Greet(const string&in) override { return "woof"; }
            string GreetAll() override { return "woof"; }
            string GreetAll(int times) { return "woof"; }
            void set_paws(int paws) override {}
        }
        class Pup : Dog { string GreetAll() override { return "yip"; } })");
    EXPECT_THAT(log.Lines(), testing::UnorderedElementsAre(testing::HasSubstr("never calls Dog.GreetAll,"),
                                                           testing::HasSubstr("never calls Dog.set_paws,")));
}

TEST_F(AdaptorTest, BothHalvesShareOneLifeUntilTheDomainEnds) {
    Compile(R"(
        int ended;
        Dog@ pet;
        class Dog : Base::Zoo::Animal {
            List toys;
            ~Dog() { ++ended; GreetAll(); }
            string Greet(const string&in) override { return "woof"; }
        }
        void Adopt() { @pet = Dog(); pet.toys.Add(pet); })");
    Animal::enrols = true;
    const Weak<Animal> dog = Make("Dog");
    Domain::CollectGarbage();
    EXPECT_EQ(dog->Greet(""), "woof");  // held by what its native constructor did
    Animal::newest = nullptr;
    Domain::CollectGarbage();
    EXPECT_FALSE(dog);
    EXPECT_EQ(domain->FindClass("")->FindField("ended").Get(), Value(1));

    support::CallScript(*domain, "Adopt");
    const Weak<Animal> survivor = Animal::newest;
    domain.reset();
    EXPECT_EQ(survivor.Lock()->Greet("you"), "hello you");
    Animal::newest = nullptr;
    EXPECT_FALSE(survivor);
    Animal::enrols = false;
}

using AdaptorThreads = AdaptorTest;

TEST_F(AdaptorThreads, TwoThreadsAreInsideOneOverrideAtOnce) {
    Compile(R"(
        class Litter { array<Litter@> next; }
        class Dog : Base::Zoo::Animal {
            string Greet(const string&in whom) override {
                Zoo::Animal::Meet();
                Litter litter;
                litter.next.insertLast(litter);
                List handed = {litter, Dog()};
                return Base::Zoo::Animal::Greet(whom) + handed.Count();
            }
        })");
    std::barrier both(2);
    Animal::meeting = [&] { both.arrive_and_wait(); };
    const Ref<Animal> dog = Make("Dog");
    std::atomic<int> running = 2;
    const auto greet = [&, weak = Weak(dog)](std::string whom) {
        for (int i = 0; i < 200; ++i) EXPECT_EQ(weak.Lock()->Greet(whom), "hello " + whom + "2");
        --running;
    };

    const std::jthread first(greet, "one"), second(greet, "two");
    while (running > 0) Domain::CollectGarbage();
}

}  // namespace
}  // namespace engine
