// The messages about the world are many and plain, so they share one class: numbers and texts by their field, and
// lists of further records. What is absent reads as 0 or empty.
class Record {
    int field;  // its list in the record above

    int64 Number(uint field) const { return field < numbers.length() ? numbers[field] : 0; }
    int Int(uint field) const { return field < numbers.length() ? int(numbers[field]) : 0; }
    string Text(uint field) const { return texts !is null && field < texts.length() ? texts[field] : ""; }

    array<Record@>@ Records(int field) {
        array<Record@> found;
        for (uint i = 0; records !is null && i < records.length(); ++i) {
            if (records[i].field == field) found.insertLast(records[i]);
        }
        return found;
    }

    array<NodeRecord@>@ Nodes() {
        if (nodes is null) @nodes = array<NodeRecord@>();
        return nodes;
    }

    // Requests have only numbers.
    void Set(uint field, int64 number) {
        if (field >= numbers.length()) numbers.resize(Record::firstList);
        numbers[field] = number;
    }

    void Write(ProtoWriter@ output) {
        for (uint field = 1; field < numbers.length(); ++field) {
            if (numbers[field] == 0) continue;
            output.WriteTag(field, WireType::Varint);
            output.WriteInt64(numbers[field]);
        }
    }

    void Read(ProtoReader@ input) {
        for (int64 tag = input.ReadTag(); tag != 0; tag = input.ReadTag()) {
            const int field = int(tag >> 3);
            const bool isBlock = (tag & 7) == WireType::LengthDelimited;
            if (field == Record::nodeList && isBlock) ReadNode(input);
            else if (field >= Record::firstList && isBlock) ReadRecord(field, input);
            else if (isBlock) ReadText(field, input);
            else if (field < Record::firstList && (tag & 7) == WireType::Varint) Set(field, input.ReadInt64());
            else input.SkipLastField();
        }
    }

    private void ReadText(uint field, ProtoReader@ input) {
        if (texts is null) @texts = array<string>();
        if (field >= texts.length()) texts.resize(field + 1);
        texts[field] = input.ReadString();
    }

    private void ReadRecord(int field, ProtoReader@ input) {
        if (records is null) @records = array<Record@>();
        Record inner;
        inner.field = field;
        @inner.reading = input;
        input.ReadBlock(Action(inner.ReadOn));
        records.insertLast(inner);
    }

    private void ReadNode(ProtoReader@ input) {
        NodeRecord node;
        @node.reading = input;
        input.ReadBlock(Action(node.Read));
        Nodes().insertLast(node);
    }

    private void ReadOn() {
        ProtoReader@ input = reading;
        @reading = null;
        Read(input);
    }

    private array<int64> numbers;
    private array<string>@ texts;
    private array<Record@>@ records;
    private array<NodeRecord@>@ nodes;
    private ProtoReader@ reading;
}

namespace Record {
const int firstList = 32;  // the fields from this one on are lists
const int nodeList = 63;
}

// Nodes come by the thousand, so they have plain fields, and what follows from those is made on the socket's thread.
final class NodeRecord {
    int kind = 0, x = 0, y = 0, level = 0, relation = 0, state = 0, buildingType = 0, territory = 0, status = 0;
    int64 alliance = 0, attacker = 0, endsAt = 0;
    string look, owner, gatherer;
    bool gone = false;

    int index;
    string model, icon;

    ProtoReader@ reading;

    void Read() {
        for (int64 tag = reading.ReadTag(); tag != 0; tag = reading.ReadTag()) {
            switch (int(tag >> 3)) {
                case 1: kind = reading.ReadInt32(); break;
                case 2: x = reading.ReadInt32(); break;
                case 3: y = reading.ReadInt32(); break;
                case 4: level = reading.ReadInt32(); break;
                case 5: look = reading.ReadString(); break;
                case 6: relation = reading.ReadInt32(); break;
                case 7: owner = reading.ReadString(); break;
                case 8: gatherer = reading.ReadString(); break;
                case 9: gone = reading.ReadBool(); break;
                case 10: state = reading.ReadInt32(); break;
                case 11: alliance = reading.ReadInt64(); break;
                case 12: buildingType = reading.ReadInt32(); break;
                case 13: territory = reading.ReadInt32(); break;
                case 14: attacker = reading.ReadInt64(); break;
                case 15: status = reading.ReadInt32(); break;
                case 16: endsAt = reading.ReadInt64(); break;
                default: reading.SkipLastField();
            }
        }
        @reading = null;
        index = x + 3600 * y;
        model = "WorldMap/Buildings/" + look;
        icon = look + "_small";
    }
}

class RecordMessage : Base::IGameProtocol {
    int code;
    Record fields;

    RecordMessage(int code) { this.code = code; }

    int messageCode() override { return code; }
    string signature() override { return "Record"; }
    void Encode(ProtoWriter@ output) override { fields.Write(output); }
    void Decode(ProtoReader@ input) override { fields.Read(input); }
}
