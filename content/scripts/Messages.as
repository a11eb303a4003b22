// What the client and the game server say to each other. Bodies are Protocol Buffers.

enum Code { EnterRequest = 1, EnterReply, GiftRequest, GiftReply, Ping }
const int firstRecordCode = 10;  // from here on: see Records.as

// A message only says how its fields are written and read.
abstract class GameMessage : Base::IGameProtocol {
    void Decode(ProtoReader@ input) override {
        for (int64 tag = input.ReadTag(); tag != 0; tag = input.ReadTag()) {
            if (!ReadField(int(tag >> 3), input)) input.SkipLastField();
        }
    }

    protected bool ReadField(int field, ProtoReader@ input) { return false; }
}

// The first message on every connection.
class EnterRequest : GameMessage {
    string loginToken;
    bool resumes;      // after a break
    int lastSequence;  // of the server's messages that were handled before it

    int messageCode() override { return Code::EnterRequest; }
    string signature() override { return "EnterRequest"; }

    void Encode(ProtoWriter@ output) override {
        output.WriteTag(1, WireType::LengthDelimited);
        output.WriteString(loginToken);
        output.WriteTag(2, WireType::Varint);
        output.WriteBool(resumes);
        output.WriteTag(3, WireType::Varint);
        output.WriteInt32(lastSequence);
    }
}

class EnterReply : GameMessage {
    bool accepted;
    int lastOrderId;      // of the requests that the server has executed
    bool playsElsewhere;  // not accepted, since another device has logged in

    int messageCode() override { return Code::EnterReply; }
    string signature() override { return "EnterReply"; }

    protected bool ReadField(int field, ProtoReader@ input) override {
        if (field == 1) accepted = input.ReadBool();
        else if (field == 2) lastOrderId = input.ReadInt32();
        else if (field == 3) playsElsewhere = input.ReadBool();
        else return false;
        return true;
    }
}

class GiftRequest : GameMessage {
    int messageCode() override { return Code::GiftRequest; }
    string signature() override { return "GiftRequest"; }
}

class GiftReply : GameMessage {
    int itemId;
    int owned;  // of that item, with this gift

    int messageCode() override { return Code::GiftReply; }
    string signature() override { return "GiftReply"; }

    protected bool ReadField(int field, ProtoReader@ input) override {
        if (field == 1) itemId = input.ReadInt32();
        else if (field == 2) owned = input.ReadInt32();
        else return false;
        return true;
    }
}

// The heartbeat, which the server sends back.
class Ping : GameMessage {
    int messageCode() override { return Code::Ping; }
    string signature() override { return "Ping"; }
}

// Runs on the socket's thread, as Decode does: neither may touch what the main thread uses.
class MessageFactory : Base::IGameProtocolFactory {
    IGameProtocol@ CreateProtocol(int code) override {
        switch (code) {
            case Code::EnterReply: return EnterReply();
            case Code::GiftReply: return GiftReply();
            case Code::Ping: return Ping();
        }
        if (code >= firstRecordCode) return RecordMessage(code);
        return null;
    }
}
