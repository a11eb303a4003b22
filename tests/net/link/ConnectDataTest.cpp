#include "net/link/ConnectData.h"

#include "foundation/threading/ThreadPool.h"
#include "support/EngineTest.h"
#include "support/OddHosts.h"

namespace game::net {
namespace {

using ConnectDataThreads = support::EngineTest;

TEST_F(ConnectDataThreads, NeitherGivingUpNorQuittingWaitsForTheResolver) {
    auto attempt = MakeRef<ConnectData>();
    attempt->LookUp(support::silentHost, [](const HostAnswer&) { ADD_FAILURE(); });
    while (support::CountWhoAskForSilentHost() == 0) std::this_thread::yield();
    attempt = nullptr;
    EndEngine();
    ThreadPool::Close();
    EXPECT_EQ(support::CountWhoAskForSilentHost(), 1);
}

}  // namespace
}  // namespace game::net
