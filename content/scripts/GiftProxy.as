// All the game there is: on entering, the player asks for a gift and is told what it is.
class GiftProxy : Base::BaseProxy {
    GiftProxy() { super("GiftProxy"); }

    void OnRegister() override {
        RegisterMessageHandler("GiftReply", ProtocolAction(this.OnGift));
        ApplicationFacade::instance().RegisterObserver(Connection::entered, this, NotificationHandler(this.OnEntered));
    }

    void DoOnRemove() override {
        ApplicationFacade::instance().RemoveObserver(Connection::entered, this);
    }

    private void OnEntered(Notification@) {
        Log::Info("Asking for a gift.");
        NetFacade::instance().SendMessage(GiftRequest());
    }

    // The item's name comes from its table, in the player's language.
    private void OnGift(IGameProtocol@ message) {
        GiftReply@ gift = cast<GiftReply>(message);
        const ItemMeta@ item = ItemMeta::Get(gift.itemId);
        const string name = item is null ? "#" + gift.itemId : item.name;
        Log::Info(Language::GetContent("sample_gift", name, "" + gift.owned));
    }
}
