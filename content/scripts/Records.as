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
            if (field >= Record::firstList && isBlock) ReadRecord(field, input);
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

    private void ReadOn() {
        ProtoReader@ input = reading;
        @reading = null;
        Read(input);
    }

    private array<int64> numbers;
    private array<string>@ texts;
    private array<Record@>@ records;
    private ProtoReader@ reading;
}

namespace Record {
const int firstList = 32;  // the fields from this one on are lists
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
