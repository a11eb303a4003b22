/*
 * Ties script-side names to C++ callback signatures in a script domain. RegisterDelegate is the
 * way in and runs three helpers in turn: one for plain values, predicates and comparisons, one for
 * signatures built on engine types, and one for those of the game's own types. Each entry pairs a
 * function type with the name that scripts write. Nothing is kept here: what is added goes to the
 * domain that the caller passes.
 */
#include "chat/records/ChatVO.h"
#include "city/model/MapLandVO.h"
#include "collections/Cachable.h"
#include "config/tables/client/ClientTables.h"
#include "engine/core/types/TypeOf.h"
#include "engine/notify/Dispatcher.h"
#include "engine/notify/Notification.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/script/Domain.h"
#include "engine/script/Ordering.h"
#include "engine/timeline/Director.h"
#include "engine/widgets/Panel.h"
#include "map/framework/core/MapElement.h"
#include "map/nodes/AllianceNodes.h"
#include "net/game/NetFacade.h"
#include "net/http/WWWRequest.h"
#include "platform/PlatformFacade.h"
#include "resources/IAsyncResourceRequest.h"
#include "resources/download/UpdateFileInfo.h"
#include "scripting/HotFixBinding.h"
#include "ui/lists/KListView.h"

// A name is only a convenience: any function of the right signature can be handed over, and names of one signature are
// interchangeable.

namespace game {
namespace {

using engine::Domain;
using Text = const std::string&;

// The type in angle brackets decides which functions fit; the string is just what scripts call it.
// IntPairAction and IntComparison both take two ints, but one returns nothing and the other an
// int, so a function for one doesn't fit the other.
void NameEverydayCallbacks(Domain& domain) {
    domain.AddCallback<void()>("Action");
    domain.AddCallback<void(Value)>("ValueAction");
    domain.AddCallback<void(bool)>("BoolAction");
    domain.AddCallback<void(int)>("IntAction");
    domain.AddCallback<void(int, int)>("IntPairAction");
    // Width is part of the signature: a function that takes a 64-bit integer fits this name and
    // not IntAction.
    domain.AddCallback<void(int64_t)>("LongAction");
    domain.AddCallback<void(float)>("FloatAction");
    // Text is an alias of const std::string&, so the function takes its string by const reference
    // and not by value.
    domain.AddCallback<void(Text)>("TextAction");
    domain.AddCallback<void(Vector2)>("Vector2Action");
    domain.AddCallback<void(Vector3)>("Vector3Action");
    domain.AddCallback<void(engine::Vector4)>("Vector4Action");
    domain.AddCallback<void(engine::Colour)>("ColourAction");
    domain.AddCallback<void(engine::Quaternion)>("RotationAction");

    domain.AddCallback<int()>("IntGetter");
    domain.AddCallback<int64_t()>("LongGetter");
    domain.AddCallback<float()>("FloatGetter");
    domain.AddCallback<Vector3()>("Vector3Getter");
    domain.AddCallback<engine::Vector4()>("Vector4Getter");
    domain.AddCallback<engine::Colour()>("ColourGetter");

    // The typed predicates below need entries of their own, because a function taking an
    // ICloneable* has another signature than one taking a Value. The comparisons repeat the
    // pattern with two parameters and an int result.
    domain.AddCallback<bool(Value)>("Predicate");
    domain.AddCallback<bool(ICloneable*)>("CloneablePredicate");
    domain.AddCallback<bool(IGameProtocol*)>("ProtocolPredicate");
    domain.AddCallback<bool(engine::Steps*)>("StepsPredicate");
    domain.AddCallback<int(Value, Value)>("Comparison");
    domain.AddCallback<int(int, int)>("IntComparison");
    domain.AddCallback<int(Text, Text)>("TextComparison");
    domain.AddCallback<int(ICloneable*, ICloneable*)>("CloneableComparison");
    domain.AddCallback<int(IGameProtocol*, IGameProtocol*)>("ProtocolComparison");
    domain.AddCallback<int(engine::Steps*, engine::Steps*)>("StepsComparison");
}

void NameEngineCallbacks(Domain& domain) {
    domain.AddCallback<void(SceneObject*)>("SceneObjectAction");
    domain.AddCallback<void(SceneObject*, bool)>("SceneObjectBoolAction");
    domain.AddCallback<void(SceneObject*, float)>("SceneObjectFloatAction");
    domain.AddCallback<void(SceneObject*, Vector2)>("SceneObjectVectorAction");
    // The objects come as weak references, so one of them may be gone by the time the callback
    // looks at it.
    domain.AddCallback<void(Value, const std::vector<Weak<SceneObject>>&)>("AllCompleteAction");
    domain.AddCallback<void(SceneObject*, int, int)>("ItemInitialiser");
    domain.AddCallback<void(engine::Scene, engine::SceneLoadMode)>("SceneLoadedHandler");
    // Panel and Director come by reference, so there is always an object to work on. The
    // SceneObject parameters above are pointers, whose type allows null.
    domain.AddCallback<void(engine::Panel&)>("PanelAction");
    domain.AddCallback<void(engine::Director&)>("DirectorAction");
    domain.AddCallback<void(const engine::Message&)>("MessageHandler");
    domain.AddCallback<void(engine::Notification&)>("NotificationHandler");
    // Takes nothing and returns a Ref, so whoever calls the factory shares ownership of the
    // command it gets.
    domain.AddCallback<Ref<engine::Command>()>("CommandFactory");
}

// Scripts refer to these names letter by letter, dots included, so a changed spelling breaks the
// scripts that use it. Several entries repeat a signature under another name: the two OnItemEvent
// names both stand for a function of an IItemRenderer*, a Text and a Value.
void NameGameCallbacks(Domain& domain) {
    domain.AddCallback<void(IGameProtocol&)>("ProtocolAction");
    domain.AddCallback<void(NetFacade::EClientConnectState)>("NetFacade.ConnectChangeDelegate");
    domain.AddCallback<void(NetFacade::NetState)>("NetStateAction");
    domain.AddCallback<void(WWWResponse&)>("ResponseAction");
    domain.AddCallback<void(Text)>("Pylon.Http.OnRequestSuccessDelegate");
    // The order of the two integers matters: the 32-bit one comes first and the 64-bit one second,
    // with the text last.
    domain.AddCallback<void(int, int64_t, Text)>("Pylon.Http.OnRequestErrorDelegate");
    domain.AddCallback<void(const PlatformFacade::ResponseMessage&)>("PlatformFacade.PlatformRequestDelegate");
    domain.AddCallback<void(IAsyncResourceRequest&)>("AsyncLoadCallback");
    domain.AddCallback<bool(Text)>("ResourceFacade.FilterAssetDeleagate");
    // Differs from DownloadFinish in the first parameter alone, a float here and a
    // GameUpdate::Result there, so one function can't serve both.
    domain.AddCallback<void(float, int64_t, Value)>("ResourceFacade.DownloadProgress");
    domain.AddCallback<void(GameUpdate::Result, int64_t, Value)>("ResourceFacade.DownloadFinish");
    domain.AddCallback<void(engine::EngineObject*)>("EngineRefCacheObject.DestroyDelegate");
    domain.AddCallback<void(int, Value, int, Value)>("BaseListComponent.OnSelectItemChanged");
    domain.AddCallback<void(IItemRenderer*, Text, Value)>("BaseListComponent.OnItemEvent");
    domain.AddCallback<void(IItemRenderer*, Text, Value)>("ReuseAbtractListComponent.OnItemEvent");
    domain.AddCallback<void(int, Value)>("BaseListComponent.OnItemFocused");
    domain.AddCallback<void(int, Value, int, Value)>("ReuseAbtractListComponent.OnSelectItemChanged");
    // These three answer the list instead of hearing from it: an int for the list alone, then a
    // float and an item for the list and an int. The item comes back as a Ref, which keeps it
    // alive for the list.
    domain.AddCallback<int(KListView*)>("KListView.NumOfRows");
    domain.AddCallback<float(KListView*, int)>("KListView.ItemHeight");
    domain.AddCallback<Ref<IListItem>(KListView*, int)>("KListView.GetItem");
    domain.AddCallback<void(Text, bool, Text)>("ValidationInputComponent.ValidResultDelegate");
    // The four frame event names have the signatures of Action, FloatAction, IntAction and
    // TextAction, so a function made for one of those fits here too.
    domain.AddCallback<void()>("AnimationEventListener.VoidFrameEventDelegate");
    domain.AddCallback<void(float)>("AnimationEventListener.FloatFrameEventDelegate");
    domain.AddCallback<void(int)>("AnimationEventListener.IntFrameEventDelegate");
    domain.AddCallback<void(Text)>("AnimationEventListener.StringFrameEventDelegate");
    domain.AddCallback<void(SceneObject*)>("Puzzle.Core.View.UIEventListener.VoidDelegate");
    domain.AddCallback<bool(ChatVO*)>("ChatPredicate");
    domain.AddCallback<int(MapLandVO*, MapLandVO*)>("MapLandComparison");
    domain.AddCallback<int(MapNodeAllianceCastleVO*, MapNodeAllianceCastleVO*)>("AllianceCastleComparison");
    domain.AddCallback<int(ZIV::Framework::Map::MapElement*, ZIV::Framework::Map::MapElement*)>("MapElementComparison");
    // The const belongs to the signature: a comparison gets read-only rows, unlike the other
    // pointer comparisons here.
    domain.AddCallback<int(const RemindInfoMeta*, const RemindInfoMeta*)>("RemindInfoComparison");
    domain.AddCallback<int(engine::IComparable*, engine::IComparable*)>("ComparableComparison");
}

}  // namespace

// Static and without state, so it neither reads nor sets _isBind and can serve a domain other than
// the facade's. Scripts need the names when they are compiled, so this comes before Compile. It
// doesn't cover all callback names: AddMapAdapters adds those of touch, sprites and the state
// machine.
void HotFixBinding::RegisterDelegate(Domain& domain) {
    NameEverydayCallbacks(domain);
    NameEngineCallbacks(domain);
    NameGameCallbacks(domain);
}

}  // namespace game
