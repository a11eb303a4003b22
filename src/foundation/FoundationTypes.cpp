#include "foundation/FoundationTypes.h"

#include "engine/assets/Asset.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/BundleManifest.h"
#include "engine/assets/Mesh.h"
#include "engine/assets/Sprite.h"
#include "engine/assets/Texture.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "engine/core/types/TypeOf.h"
#include "engine/input/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "foundation/IDisposable.h"
#include "foundation/MacroDefinition.h"
#include "foundation/components/UIFollowTarget.h"
#include "foundation/components/ZBehaviourBase.h"
#include "foundation/device/BiUtil.h"
#include "foundation/device/DeviceLevelManager.h"
#include "foundation/device/GameMain.h"
#include "foundation/device/PrivacyAgreementUtils.h"
#include "foundation/device/debug/DebugDrawUtil.h"
#include "foundation/device/debug/Overlays.h"
#include "foundation/device/debug/ScriptRuntimePerf.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/events/BehaviourEventListener.h"
#include "foundation/events/CommonNotification.h"
#include "foundation/events/ZEventManager.h"
#include "foundation/events/ZNotification.h"
#include "foundation/geometry/BezierUtil.h"
#include "foundation/geometry/ColorUtil.h"
#include "foundation/geometry/CullingTable.h"
#include "foundation/geometry/LiangBarsky.h"
#include "foundation/geometry/MathUtil.h"
#include "foundation/geometry/QuadTree.h"
#include "foundation/geometry/RectExtensions.h"
#include "foundation/helpers/AtlasUtil.h"
#include "foundation/helpers/CollectionExtensions.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/helpers/CommonUtils.h"
#include "foundation/helpers/ExtraMethods.h"
#include "foundation/io/FileManager.h"
#include "foundation/io/FileStream.h"
#include "foundation/io/FileUtils.h"
#include "foundation/io/PathUtil.h"
#include "foundation/io/codecs/AESManager.h"
#include "foundation/io/codecs/CRC32Util.h"
#include "foundation/io/codecs/DCTranscoder.h"
#include "foundation/io/codecs/EncryptUtility.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/log/Storage.h"
#include "foundation/scene/TransformHelper.h"
#include "foundation/scripting/HotFixFacade.h"
#include "foundation/threading/AsyncTaskManager.h"
#include "foundation/threading/AsynchronousQueues.h"
#include "foundation/threading/RoutineHelper.h"
#include "foundation/threading/RoutineHosts.h"
#include "foundation/threading/Scheduler.h"
#include "foundation/threading/ThreadPool.h"
#include "foundation/threading/timers/GameTimeManager.h"
#include "foundation/threading/timers/RealTimer.h"
#include "foundation/threading/timers/TimerManager.h"

namespace game {
namespace {

using engine::Types;

void AddLogAndIoTypes() {
    Types::Add<OutputLogger, LogLevel, LoggingTarget, ShareLibs::IStorage, ShareLibs::MyStorage, CipherMode,
               PaddingMode, EncryptUtility, AESManager, CRC32Util, TextEncoding, DCTranscoder>();
    Types::Add<FileAccess, FileMode, Stream, FileStream, FileCatchData, FileManager, FileUtils, PathUtil>();
}

void AddThreadingTypes() {
    using namespace ZIV::Framework::Threading;
    Types::Add<Scheduler, TaskScheduler, IAsynchronousRequest, AsynchronousRequestQueue<IAsynchronousRequest>>();
    Types::Add<AsyncTaskDelegator, RoutineHelper, RoutineProvider, Framework::Util::DelegateRoutine,
               UpdateFacadeRoutine, RunTimer, ThreadPool>();
    Types::Add<RealTimer, GameTimeManager, Pylon::CM::TimerManager>();
}

void AddTextTypes() {
    Types::Add<DateTimeKind, DateTime, Uri, CommonUtil, CommonUtils, CollectionExtensions, UIFollowTarget>();
}

void AddGeometryTypes() {
    Types::Add<MathUtil, MathExtensions, LiangBarsky, LiangBarsky::Clipped, RectExtensions, ColorUtil, ColorExtensions,
               BezierUtil, ExtraMethods, AtlasUtil, IQuadElement, QuadTree, QuadTree::QuadElement, CullingTable,
               TransformHelper>();
}

void AddEventTypes() {
    Types::Add<ZGameEvent, ZEventListener, ZEventManager, ApplicationFacade, CommonNotification, BehaviourEventListener,
               ZNotification::sNotification>();
}

void AddDeviceTypes() {
    Types::Add<DeviceLevelManager, PrivacyAgreementUtils, PrivacyAgreementUtils::ESRBString, GameMain, BiUtil>();
    Types::Add<DebugDrawUtil, ShowFPS, Whosyourdaddy, ScriptRuntimePerf, PerfItem, ProfilerUtil>();
}

}  // namespace

void AddFoundationTypes() {
    Types::Add<MacroDefinition, HotFixFacade, IDisposable, ZBehaviourBase, ZComponentBase>();
    AddLogAndIoTypes();
    AddThreadingTypes();
    AddTextTypes();
    AddGeometryTypes();
    AddEventTypes();
    AddDeviceTypes();
}

}  // namespace game
