#include "ScriptingTest.h"
#include "collections/ILDictionary.h"
#include "engine/core/types/TypeOf.h"

namespace game {
namespace {

class Treasury : public Object {
public:
    bool Locked() const { return locked; }

    ILDictionary<int64_t, ILDictionary<std::string, int>> vaults{{1, {{"gold", 5}}}};
    ILDictionary<int, int> copied{{1, 2}, {3, 4}};

private:
    bool locked = false;

    BOOST_DESCRIBE_CLASS(Treasury, (), (vaults, copied, Locked), (), (locked))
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
        Check(ILDictionary(d)[1] == "none" && ILDictionary(null).Count() == 0);

        ILDictionary outer;
        outer[0] = d;
        Check(cast<ILDictionary>(outer[0]) is d);

        Treasury treasury;
        ILDictionary own = treasury.copied;
        own[9] = int(own[9]) + 1;
        Check(own.Count() == 3 && own[9] == 1 && treasury.copied.Count() == 2);

        ILDictionary@ vault = treasury.vaults[1];
        vault.Add("wood", 2);
        Check(vault["stone"] == 0 && treasury.vaults[2].IsNone() && cast<ILDictionary>(treasury.vaults.At(0)).Count() == 2);
        treasury.copied = own;
        Check(treasury.copied[3] == 4 && treasury.copied[9] == 1);)");
}

TEST_F(ScriptContainersTest, RecordsAreFoundByWhatTheyHold) {
    Run(R"(
        ZCoordinate@ cell = ZCoordinate(2, 3);
        List path = {ZCoordinate(1, 3), cell, Vector2Int(4, 5)};
        Check(path.IndexOf(ZCoordinate(2, 3)) == 1 && path.Contains(Vector2Int(4, 5)) && !path.Contains(Vector2Int(5, 4)));
        array<ZCoordinate@> cells = {null, cell};
        Check(cells.find(ZCoordinate(2, 3)) == 1);

        Map seen = {{cell, "a"}};
        ILDictionary marks;
        marks.Add(cell, "a");
        cell.x = 9;  // a map has kept what it was given
        seen[cell] = "b"; marks[cell] = "b";
        seen[ZCoordinate(2, 3)] = "c"; marks[ZCoordinate(2, 3)] = "c";
        Check(seen.Count() == 2 && join(marks.ToList(), "") == "cb" && seen.Remove(cell) && seen.At(0) == "c");
        try { cast<ZCoordinate>(seen.Key(0)).x = 1; Check(false); } catch { Check(seen.Has(ZCoordinate(2, 3))); }

        try { marks[Value()] = 1; Check(false); } catch { Check(marks.Count() == 2); })");
}

TEST_F(ScriptContainersTest, AnObjectThatWasDestroyedCanStillBeTakenOut) {
    Run("marks[tower] = 1; World::Destroy(tower);",
        "ILDictionary marks; SceneObject@ tower = World::Create('tower'); bool Forget() { return marks.Remove(tower); "
        "}");
    Step();
    EXPECT_EQ(Call("Forget"), Value(true));
}

TEST_F(ScriptContainersTest, ACopiedScriptObjectHasItsOwnContainersAndRecords) {
    Run(R"(
        Box first;
        first.list.Add(1); first.map["a"] = 2; first.dictionary["b"] = 3; first.dictionary.defaultValue = 4; first.cell.x = 5;
        Box second = first;
        second.list.Add(6);
        kept = second;
        Check(first.list.Count() == 1 && kept.list.Count() == 2 && kept.map["a"] == 2 && kept.cell.x == 5);
        Check(kept.dictionary["b"] == 3 && kept.dictionary["none"] == 4);
        kept.list = null;
        Check(kept.list.Count() == 0 && second.list.Count() == 2);

        Treasury treasury;
        ILDictionary@ own = ILDictionary(treasury.copied);
        own[9] = 1;
        Check(treasury.copied.Count() == 2);)",
        R"(
        class Box { List list; Map map; ILDictionary dictionary; ZCoordinate cell; }
        Box kept;)");
}

TEST_F(ScriptContainersTest, ACopyHasWhatEachMemberHolds) {
    Run(R"(
        Box first;
        first.objects.Add(1); first.byId[2] = 3; first.queue.Enqueue(4); first.stack.Push(5); first.numbers.Push(6);
        Check(first.queue.Contains(int64(4)) && first.stack.Contains(5.0) && !first.numbers.Contains(5));
        first.names[7] = "eight"; first.deck.Add(9); first.deck.top = 10; first.on.val = true; first.reply.Uid = 11;
        first.days.insertLast(DateTime::FromEpochSeconds(12));
        first.deck.piles.insertLast(first.numbers);
        array<Box> all;
        all.insertLast(first);
        Box second = all[0];
        first.numbers.Push(0); first.deck.Clear();
        Check(second.objects[0] == 1 && second.byId[2] == 3 && second.queue.Peek() == 4 && second.stack.Peek() == 5);
        Check(second.numbers.Pop() == 6 && second.names[7] == "eight" && second.deck[0] == 9 && second.deck.top == 10);
        Check(second.on.val && second.reply.Uid == 11 && !second.reply.NameSpecified());
        Check(second.made.EpochSeconds() == 1 && second.days[0].EpochSeconds() == 12 && second.deck.piles[0].Peek() == 6);

        Timer::Schedule(second.ticking, 1, Action(Nothing));
        Box third = second;
        Check(second.ticking.Active() && !third.ticking.Active());
        try { Shelf shelf; Shelf copy = shelf; Check(false); } catch { Check(getExceptionInfo().findFirst("a ChatVO can't be copied") == 0); })",
        R"(
        class Deck : Base::ObjectList { int top; array<StackInt> piles; }
        class Box {
            ObjectList objects; DictionaryInt byId; ObjectQueue queue; ObjectStack stack; StackInt numbers; IntHashtable_string_ names;
            Deck deck; BoolRef on; Emberfall::Protocol::Structure::AddFriendsResp reply; TimerHandle ticking;
            DateTime made(DateTime::FromEpochSeconds(++boxes)); array<DateTime> days;
        }
        class Shelf { ChatVO line; }
        int boxes = 0;
        void Nothing() {})");
}

TEST_F(ScriptContainersTest, ScriptClassesDeriveFromContainersAndAreSorted) {
    Run(R"(
        Deck deck;
        List@ shared = deck;
        deck.Add(Card(3)); shared.Add(Card(1)); deck.Insert(2, Card(2));
        shared.Sort();
        Check(join(deck, "") == "123" && deck.Top().rank == 3);
        shared.Sort(Descending());
        Check(join(deck, "") == "321");
        shared.Sort(Indifferent());
        Check(join(deck, "") == "321");
        deck.Sort(function(a, b) { return cast<Card>(a).rank % 2 - cast<Card>(b).rank % 2; });
        Check(join(deck, "") == "231" && deck.Remove(deck[1]) && deck.Count() == 2);
        List numbers = {2.5, int64(1), Value(), 2};
        numbers.Sort();
        Check(join(numbers, ",") == ",1,2,2.5");

        Book book;
        book.Add(7, "a"); book[8] = "b";
        Map@ entries = book;
        Check(entries[7] == "a" && book.Remove(7) && join(book.Values(), "") == "b" && book.TryGetValue(7).IsNone());
        try { book.Add(8, "c"); Check(false); } catch { Check(getExceptionInfo() == "there is a key 8 already"); }

        Line line;
        line.set_Limit(2); line.Enqueue(1); line.Enqueue(2); line.Enqueue(3);
        Check(!line.Contains(1) && join(line.ToArray(), "") == "23" && line.Dequeue() == 2);
        Pile pile;
        pile.Push(1); pile.Push(2);
        Check(join(pile.ToArray(), "") == "21" && pile.Pop() == 2 && pile.Count() == 1);)",
        R"(
        class Card : Base::IComparable {
            int rank;
            Card(int given) { rank = given; }
            int CompareTo(const Value&in other) override { return rank - cast<Card>(other).rank; }
            string ToString() { return "" + rank; }
        }
        class Descending : Base::IComparer {
            int IComparer_Compare(const Value&in a, const Value&in b) { return cast<Card>(b).rank - cast<Card>(a).rank; }
        }
        class Indifferent : Base::IComparer {}
        class Deck : Base::ObjectList { Card@ Top() { return this[Count() - 1]; } }
        class Book : Base::DictionaryLong {}
        class Line : Base::ObjectQueue {}
        class Pile : Base::StackInt {})");
}

TEST_F(ScriptContainersTest, EveryContainerIsWrittenAsJson) {
    Run(R"(
        ILDictionary stock;
        stock["gold"] = 5;
        Deck deck;
        deck.Add(stock);
        Book book;
        book.Add(7, @deck);
        Treasury treasury;
        Map all = {{"book", @book}, {"row", array<int> = {1, 2}}, {"copied", treasury.copied}};
        Check(Json::Write(all) == '{"book":{"7":[{"gold":5}]},"row":[1,2],"copied":{"1":2,"3":4}}');
        Check(Json::Write(treasury.vaults) == '{"1":{"gold":5}}');
        stock["self"] = @stock;
        try { Json::Write(stock); Check(false); } catch { Check(getExceptionInfo().findFirst("contains itself") > 0); }
        Map cells = {{ZCoordinate(1, 2), 1}};
        List lost = {TimerHandle(), DateTime(), cells, Line()};
        for (int i = 0; i < lost.Count(); ++i) {
            stock["self"] = lost[i];
            try { Json::Write(stock); Check(false); } catch { Check(getExceptionInfo().findFirst("JSON can't hold") == 0); }
        })",
        R"(
        class Deck : Base::ObjectList {}
        class Book : Base::DictionaryLong {}
        class Line : Base::ObjectQueue {})");
}

TEST_F(ScriptContainersTest, ListsAskFunctionsOfTheScriptsOwnTypes) {
    Run(R"(
        mails = List = {Mail(3, "c"), Mail(1, "a"), Mail(3, "b")};
        mails.Sort(ByAge);
        Check(join(mails, "") == "acb");
        mails.Sort(MailComparison(Desk().ByAge));
        Check(join(mails, "") == "cba");
        mails.Sort(function(a, b) { return cast<Mail>(a).age - cast<Mail>(b).age; });
        Mail@ old = mails.Find(IsOld);
        Check(old.name == "c" && mails.FindIndex(MailPredicate(Desk().IsNew)) == 0 && mails.Find(IsLost).IsNone());
        Check(join(mails.FindAll(IsOld), "") == "cb" && mails.FindIndex(function(mail) { return false; }) == -1);
        Check(mails.RemoveAll(IsOldAndAsks) == 2 && join(mails, "") == "a" && mails.RemoveAll(IsOld) == 0);
        Check(mails.RemoveAll(function(mail) { return true; }) == 1 && mails.Count() == 0);

        List numbers = {1, 3, 2};
        Check(numbers.FindAll(IsLarge).Count() == 2);
        numbers.Add("three");
        try { numbers.RemoveAll(IsLarge); Check(false); } catch { Check(numbers.Count() == 4); }
        List dates = {1, 1.5, 5000000000};
        dates.Sort(ByDate);
        Check(join(dates, " ") == "5000000000 1.5 1");
        try { numbers.Sort(Fail); Check(false); } catch { Check(numbers[0] == 1 && getExceptionInfo() == "failed"); }
        array<Mail@> others = {Mail(5, "d")};
        const List@ shown = others;
        Check(shown.FindIndex(IsOld) == 0);)",
        R"(
        class Mail { int age; string name; Mail(int a, const string&in n) { age = a; name = n; } string ToString() { return name; } }
        funcdef int MailComparison(Mail@, Mail@);
        funcdef bool MailPredicate(const Mail@);
        class Desk { int ByAge(Mail@ a, Mail@ b) { return b.age - a.age; } bool IsNew(const Mail@ mail) { return mail.age < 2; } }
        List mails;
        int ByAge(Mail@ a, Mail@ b) { return a.age - b.age; }
        bool IsOld(const Mail@ mail) { return mail.age > 2; }
        bool IsLost(const Value&in mail) { return mail.IsNone(); }
        bool IsOldAndAsks(Mail@ mail) { return mails.Count() == 3 && IsOld(mail); }
        bool IsLarge(int number) { return number > 1; }
        double ByDate(double a, double b) { return b - a; }
        int Fail(const Value&in, const Value&in) { throw("failed"); return 0; })");
}

TEST_F(ScriptContainersTest, JsonFillsAndShowsTheScriptsOwnClasses) {
    Run(R"(
        string text = '{"id":5000000000,"state":1,"title":"hi","sender":{"name":"Ann","rank":2.5},"place":{"x":1.0,"y":2.0,"z":3.0},' +
            '"gifts":[{"amount":7},{"amount":8}],"copies":[{"name":"Bob","rank":1.0}],"tags":["a",1],"level":{"gold":1},"seen":{"Bob":2},"marks":{"a":1},"pages":["b"],"drafts":{"most":4,"kept":true},"votes":{"7":8},"books":[{"5000000000":"c"}]}';
        Mail@ mail = Json::Parse<Mail>(text);
        Check(mail.id == 5000000000 && mail.state == State::Read && mail.sender.name == "Ann" && mail.place.z == 3);
        Check(mail.gifts[1].amount == 8 && mail.copies[0].rank == 1 && mail.tags[1] == 1 && mail.level["gold"] == 1);
        Check(mail.seen["Bob"] == 2 && mail.marks["a"] == 1 && mail.pages[0] == "b");
        Check(mail.votes[7] == 8 && mail.votes.Keys()[0] == 7 && mail.books[0][5000000000] == "c" && Json::Write(mail) == text);

        @mail = Json::Parse<Mail>('{"secret": 9, "unknown": 9, "sender": null, "title": null, "drafts": {"kept": true}, "state": "Read"}');
        Check(mail.Secret() == 1 && mail.sender is null && mail.title == "none" && mail.drafts.most == 5 && mail.drafts.kept);

        Treasury@ treasury = Json::Parse<Treasury>('{"copied": {"7": 8}, "locked": true}');
        Check(treasury.copied[7] == 8 && !treasury.Locked());

        string deep = "{}";
        for (int i = 0; i < 200; i++) deep = '{"next":' + deep + "}";
        Node loop;
        @loop.next = loop;
        array<string> texts = {'{"id": 1.5}', '{"state": 3000000000}', '{"gifts": [{}, {"amount": "x"}]}', '{"sender": [1]}', "[1]", '{"votes": {"x": 1}}', '{"votes": {"3000000000": 1}}', "{"};
        array<string> failures = {"id: integer expected", "state: 3000000000 is out", "gifts[1].amount: integer", "sender: object", "object", 'votes: ["x"]: integer', 'votes: ["3000000000"]: 3000000000 is out', "line 1"};
        for (uint i = 0; i < texts.length(); i++) {
            try { Json::Parse<Mail>(texts[i]); Check(false); } catch { Check(getExceptionInfo().findFirst(failures[i]) == 0); }
        }
        try { Json::Parse<Sent>('{"at": {}}'); Check(false); } catch { Check(getExceptionInfo() == "at: JSON can't hold this DateTime"); }
        try { Json::Parse<Node>(deep); Check(false); } catch { Check(getExceptionInfo().findFirst("line 1") == 0); }
        try { Json::Write(loop); Check(false); } catch { Check(getExceptionInfo().findFirst("contains itself") > 0); }
        for (int i = 1; i < 8; i++) {
            namesLeft = i;
            try { Json::Parse<Album>('{"pictures": [{}, {}]}'); } catch {}
            Check(albums == 0);
        })",
        R"(
        int albums, namesLeft;
        string Name() { if (--namesLeft == 0) throw("no name"); return ""; }
        class Picture { string name = Name(); }
        class Album { array<Picture> pictures; Album() { ++albums; } ~Album() { --albums; } }
        enum State { New, Read }
        class Pages : Base::ObjectList {}
        class Book : Base::DictionaryLong {}
        class Person { string name; float rank; }
        class Gift { int amount; }
        class Drafts { int most; bool kept; }
        class Thing { int64 id; State state; }
        class Mail : Thing {
            string title = "none";
            Person@ sender = Person();
            Vector3 place;
            array<Gift@> gifts;
            array<Person> copies;
            List tags;
            Map@ level;
            ILDictionary@ seen;
            ILDictionary marks;
            Pages@ pages;
            Drafts drafts;
            DictionaryInt votes;
            array<Book@> books;
            Action@ onOpen;
            private int secret = 1;
            Mail() { drafts.most = 5; }
            int Secret() { return secret; }
        }
        class Sent { DateTime at; }
        class Node { Node@ next; })");
}

TEST_F(ScriptContainersTest, TheHelpersOfFoundationTakeScriptContainers) {
    Run(R"(
        const int bar = "|"[0], colon = ":"[0];
        ILDictionary numbers, texts, indexed;
        CommonUtil::ParseToDictionary<int>("1:2|1:3", bar, colon, numbers);
        CommonUtil::ParseToDictionary<string>("1:2", bar, colon, texts);
        CommonUtil::ParseToILDictionary("a:1|a:2", bar, colon, indexed);
        Check(numbers[1] == 3 && texts["1"] == 2 && indexed["a"] == 1);
        try { CommonUtil::ParseToDictionary<int>("4:5|x:6|7:8", bar, colon, numbers); } catch {}
        Check(numbers.Count() == 1 && numbers[4] == 5);
        Check(CommonUtil::ParseToDictionary("a:b", bar, colon)["a"] == "b");

        array<Item@> items = {Item(), null};
        Item@ first = CommonUtil::SafeGetItem(items, 0, Value());
        Check(first is items[0] && CommonUtil::SafeGetItem(items, 2, 5) == 5);
        Check(TransformHelper::GetType("engine.Camera").Name() == "Camera");
        Check(TransformHelper::GetEngineType("CommonUtil") is null);
        Check(World::Create("eye").Add<Camera>().sceneObject.Get<Camera>() !is null);

        IntHashtable_Value_ table;
        table[1] = Item();
        cast<Item>(table[1]).uses++;
        ObjectCachableDictionary cache(Item());
        cache.Add("a");
        List pairs = {List = {0, Value()}};
        cache.CopyTo(pairs, 0);
        Check(cast<List>(pairs[0])[0] == "a" && !cache.IsReadOnly());

        Check(ConfigUtil::Format(Offer(), "{$name} {$level} {$cost} {$prices[1].gold:F1} {$secret} {$Spend}") ==
              "Chest 4 9 7.0 {$secret} {$Spend}");

        int64 id = cast<Map>(Json::Parse("{\"id\": 5}"))["id"];
        Map byId = {{id, "found"}};
        Check(byId[5] == "found");)",
        R"(
        class Item : Base::ICloneable { int uses; ICloneable@ Clone() override { return Item(); } }
        class Offer {
            string name = "Chest";
            List prices = {Map = {{"gold", 1}}, Map = {{"gold", 7}}};
            private int secret = 1;
            int level() const { return 4; }
            int get_cost() { return 9; }
            int Spend() { return --secret; }
        })");
}

}  // namespace
}  // namespace game
