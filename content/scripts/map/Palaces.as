// The king-war buildings have no native entity. This one is put together in script from native components, and its bar
// is a script class.
namespace Palaces {

class Pool : Base::ZIV::Framework::Map::MapEntityPool {
    ZIV::Framework::Map::MapEntity@ Create() override { return Entity(); }
}

class Entity : Base::ZIV::Framework::Map::MapLodEntity {
    Entity() {
        AddLevel(0, 4, MapTemplateComponent(MapTemplateStringGetter("WorldMap/Buildings/palace")));
        AddLevel(5, 6, MapSpriteComponent(SpriteStringGetter("Prefabs/WorldMap/UniversalBuildingItemInfoPack", "palace_small")));
    }

    void OnReinitialize(ZIV::Framework::Map::MapDisplayData@ record) override {
        Base::ZIV::Framework::Map::MapLodEntity::OnReinitialize(record);
        set_position(MapUtils::GlobalGridPosToWorldPos(record.centerX, record.centerY));
    }

    private void AddLevel(int first, int last, ZIV::Framework::Map::IMapEntityComponent@ picture) {
        ZIV::Framework::Map::LodEntity level(first, last);
        level.AddComponent(picture);
        level.AddComponent(Bar());
        AddLod(level);
    }
}

class BarFactory : Base::BaseMapEntityUIComponent::IUIContextFactory {
    private UIComponentContext context;

    UIComponentContext@ GetContext(const Value&in) override {
        context.viewPath = "UI/MapCore/Component/MapPalaceBar";
        context.offset = Vector3(0, -1.3f, 0);
        return context;
    }
}

class Bar : Base::BaseMapEntityUIComponent {
    private MapNodeKingWarBuildingVO@ palace;

    Bar() { super(BarFactory(), MapEntityComponentType::PRESERVED1); }

    bool canShow() const override { return palace !is null; }
    bool refreshOnEntityAppear() const override { return true; }

    void OnCreateComponentContex(const Value&in data) override {
        @palace = cast<MapNodeKingWarBuildingVO>(cast<ZIV::Framework::Map::MapDisplayData>(data).context());
    }
    Transform@ GetViewParent() override { return HUDRoot::mapUIScaleRoot.transform; }
    BaseScriptView@ CreateView(SceneObject@ view) override { return BaseScriptView(view); }

    void RefreshView(const Value&in) override {
        const string state = Language::GetContent(palace.isPeace ? "kingdom_peace" : "CastleFighting");
        viewObject.Get<ScriptViewSkin>().Part<Label>("name").SetText(Language::GetContent("kingdom_palace") + " [8CF06E]" + state + "[-]");
    }
}

}
