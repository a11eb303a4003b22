#pragma once

#include "loopback/HttpServer.h"

namespace loopback {

// The login centre and the order service. Below Api() it takes these forms, and answers JSON with "ret" (0: done; else
// with a "msg"):
//
//   login                        userId, roleId, serverId, gameServer, chatPort, bindPlatforms, loginToken, sign,
//                                timestamp
//   bind, unbind                 bindPlatforms
//   findUsersOnLogin             users
//   euopen
//   facebook/order               orderId, priceId (the product's id)
//   facebook/confirm (orderId)   1 when the order was delivered before
//
// Any token but the empty one is good, and is its account: no player should ever meet this server. Users are
// numbered from 1001, except that a token which ends in "player-N" is user N.
class AccountServer : public HttpServer {
public:
    enum class Fault {
        None,
        Refuses,     // "ret" 3
        Fails,       // status 500, with the request as its body
        Stalls,      // does nothing, and is silent until Release
        LosesReply,  // does the work and hangs up, so that the client repeats it
        Garbles,     // does the work, and answers with what is no JSON
    };

    // Asked for each request, with its name below Api(); on the server's threads, one call at a time.
    using Faults = std::function<Fault(const std::string& name)>;

    // What a login is told; asked like Faults.
    struct Servers {
        std::string game;  // "ip|port"
        int chatPort = 0;
    };
    using ServersOf = std::function<Servers(int user)>;

    explicit AccountServer(ServersOf servers, Faults faults = {}, HttpOptions options = {});
    explicit AccountServer(std::string gameServer = {}, Faults faults = {}, HttpOptions options = {});

    std::string Host() const;  // "ip:port", as the deployment settings name a gate
    std::string Api() const { return Url("/api/"); }

    std::vector<HttpRequest> RequestsFor(std::string_view name) const;

    // The ids of the orders whose goods were handed out, in that order.
    std::vector<std::string> Deliveries() const;

private:
    class Books;

    AccountServer(std::shared_ptr<Books> books, HttpOptions options);

    std::shared_ptr<Books> _books;  // shared with the server's threads, which end after this member
};

}  // namespace loopback
