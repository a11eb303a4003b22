#include "loopback/LocalServices.h"

#include "engine/device/Deployment.h"

namespace loopback {
namespace {

constexpr const char* nowhere = "http://127.0.0.1:1";

}  // namespace

LocalServices::LocalServices(std::filesystem::path online, ContentServer::Faults faults)
    : account(fmt::format("127.0.0.1|{}", game.Port())), content(std::move(online), std::move(faults)) {}

void LocalServices::Deploy(bool offline) const {
    using engine::Deployment;
    Deployment::Set("client.CDN_DomainIP", offline ? nowhere : content.Url());
    Deployment::Set("client.ExtranetGetIpsIP", account.Host());
    Deployment::Set("client.ProxyIp", account.Host());
}

}  // namespace loopback
