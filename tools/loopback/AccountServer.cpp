/*
 * Answers login, account-binding and order requests over HTTP on the local host, keeping its
 * records in memory and failing on demand. Books::Answer receives a request, asks the fault
 * callback what should go wrong, and lets Serve pick the handler by name. The handlers share the
 * lists of bindings, orders and deliveries under one mutex. An account must log in before it can
 * bind another platform, and an order must be issued before it can be confirmed.
 */
#include "loopback/AccountServer.h"

#include <fmt/format.h>
#include <boost/json/serialize.hpp>
#include <boost/json/value.hpp>

#include <algorithm>
#include <charconv>
#include <map>
#include <mutex>

namespace loopback {
namespace {

namespace json = boost::json;
using Form = std::map<std::string, std::string>;

constexpr std::string_view apiPath = "/api/";

// A refusal is a normal HTTP 200 reply; the client tells it from success by the nonzero ret.
json::object Refusal(int code, const char* message) {
    return {{"ret", code}, {"msg", message}};
}

}  // namespace

class AccountServer::Books {
public:
    Books(ServersOf servers, Faults faults) : _servers(std::move(servers)), _faults(std::move(faults)) {}

    HttpReply Answer(const HttpRequest& request) {
        const std::string path = request.Path();
        if (path == "/nettest.txt") return {200, "ok"};

        // "/api/login" gives "login". A path without the prefix gives an empty name, which Serve
        // does not know, so it ends in 404 unless a fault comes first.
        const std::string name = path.starts_with(apiPath) ? path.substr(apiPath.size()) : "";
        const Fault fault = _faults ? _faults(name) : Fault::None;
        // These three faults return before Serve runs, so the request leaves no trace in the
        // records.
        if (fault == Fault::Refuses) return {200, json::serialize(Refusal(3, "Not today."))};
        if (fault == Fault::Fails) return {500, request.body};
        if (fault == Fault::Stalls) return {.status = 503, .held = true};

        const Fields fields = request.Form();
        // The handlers read fields with operator[], which needs a mutable map and yields an empty
        // string for a missing field.
        Form form(fields.begin(), fields.end());
        const std::optional<json::object> reply = Serve(name, form);
        if (!reply) return {404, "There is no such request."};
        // The last two faults strike after Serve has done its work. A confirm whose reply is lost
        // has still been delivered, so repeating it gets ret 1.
        if (fault == Fault::Garbles) return {200, "<html>"};
        return {.body = json::serialize(*reply), .hangUp = fault == Fault::LosesReply};
    }

    std::vector<std::string> Deliveries() const {
        const std::lock_guard lock(_mutex);
        return _deliveries;
    }

private:
    struct Binding {
        std::string platform;
        std::string token;
        int user;
    };

    std::optional<json::object> Serve(std::string_view name, Form& form) {
        // One lock covers the whole request, so a lookup and the change based on it cannot be
        // split by another request. The handlers and helpers must not lock again, and the servers
        // callback, which Login calls, must not call Deliveries.
        const std::lock_guard lock(_mutex);
        if (name == "login") return Login(form);
        if (name == "bind") return Bind(form);
        if (name == "unbind") return Unbind(form);
        if (name == "findUsersOnLogin") return FindUsers(form);
        if (name == "euopen") return json::object{{"ret", 0}};
        if (name == "facebook/order") return Order(form);
        if (name == "facebook/confirm") return Confirm(form);
        return std::nullopt;
    }

    json::object Login(Form& form) {
        if (form["token"].empty()) return Refusal(2, "There is no token.");
        // An unknown platform and token pair is registered at its first login; later logins find
        // the same user.
        if (!UserOf(form["platform"], form["token"])) {
            _bindings.push_back({form["platform"], form["token"], NewUser(form["token"])});
        }
        const int user = *UserOf(form["platform"], form["token"]);
        const Servers servers = _servers(user);
        const auto now = std::chrono::system_clock::now().time_since_epoch();
        // The counter makes each login token different, as in login-token-42-1 and then
        // login-token-42-2, while the sign stays the same for a user.
        return {{"ret", 0},
                {"userId", std::to_string(user)},
                {"roleId", user},
                {"serverId", 1},
                {"gameServer", servers.game},
                {"chatPort", servers.chatPort},
                {"bindPlatforms", PlatformsOf(user)},
                {"loginToken", fmt::format("login-token-{}-{}", user, ++_logins)},
                {"sign", fmt::format("login-sign-{}", user)},
                {"timestamp", now / std::chrono::milliseconds(1)}};
    }

    // A token can choose its user: "player-42" gives 42. Without the mark, or when the number is
    // missing, too large or not positive, user is not above 0 and the counter supplies the next
    // one, starting at 1001.
    int NewUser(std::string_view token) {
        constexpr std::string_view mark = "player-";
        int user = 0;
        if (const size_t at = token.rfind(mark); at != token.npos) {
            std::from_chars(token.data() + at + mark.size(), token.data() + token.size(), user);
        }
        return user > 0 ? user : ++_lastUser;
    }

    // The old pair identifies the account and the new pair is added to it. Binding a pair the
    // account already has succeeds without adding a duplicate.
    json::object Bind(Form& form) {
        const std::optional<int> user = UserOf(form["oplatform"], form["otoken"]);
        if (!user || form["ntoken"].empty()) return Refusal(2, "There is no such account.");
        const std::optional<int> owner = UserOf(form["nplatform"], form["ntoken"]);
        if (owner && owner != user) return Refusal(4, "It is bound to another account.");
        if (!owner) _bindings.push_back({form["nplatform"], form["ntoken"], *user});
        return {{"ret", 0}, {"bindPlatforms", PlatformsOf(*user)}};
    }

    json::object Unbind(Form& form) {
        const auto binding = Find(form["platform"], form["token"]);
        if (binding == _bindings.end()) return Refusal(2, "There is no such account.");
        // The user is copied first because erasing invalidates the iterator.
        const int user = binding->user;
        _bindings.erase(binding);
        return {{"ret", 0}, {"bindPlatforms", PlatformsOf(user)}};
    }

    json::object FindUsers(Form& form) {
        json::array users;
        // An unknown pair is no error here: the reply is ret 0 with an empty list.
        if (const auto user = UserOf(form["platform"], form["token"])) users.emplace_back(std::to_string(*user));
        return {{"ret", 0}, {"users", users}};
    }

    json::object Order(Form& form) {
        if (form["userId"].empty() || form["productId"].empty()) return Refusal(2, "Who buys what?");
        // Orders are never removed, so numbering by list size gives unique ids: order-1, order-2
        // and so on.
        _orders.push_back(fmt::format("order-{}", _orders.size() + 1));
        return {{"ret", 0}, {"orderId", _orders.back()}, {"priceId", form["productId"]}};
    }

    json::object Confirm(Form& form) {
        const std::string& order = form["orderId"];
        if (std::ranges::count(_orders, order) == 0) return Refusal(2, "There is no such order.");
        // A repeated confirm answers ret 1 and records no second delivery.
        if (std::ranges::count(_deliveries, order) > 0) return {{"ret", 1}};
        _deliveries.push_back(order);
        return {{"ret", 0}};
    }

    // Login and Bind look a pair up before adding it, so there is at most one match.
    std::vector<Binding>::iterator Find(const std::string& platform, const std::string& token) {
        return std::ranges::find_if(_bindings,
                                    [&](auto& one) { return one.platform == platform && one.token == token; });
    }

    std::optional<int> UserOf(const std::string& platform, const std::string& token) {
        const auto binding = Find(platform, token);
        return binding == _bindings.end() ? std::nullopt : std::optional(binding->user);
    }

    // A platform is listed once per binding, so two tokens on one platform list it twice.
    json::array PlatformsOf(int user) const {
        json::array platforms;
        for (const Binding& binding : _bindings) {
            if (binding.user == user) platforms.emplace_back(binding.platform);
        }
        return platforms;
    }

    const ServersOf _servers;
    const Faults _faults;

    mutable std::mutex _mutex;  // guards what follows
    std::vector<Binding> _bindings;
    int _lastUser = 1000;
    int _logins = 0;
    std::vector<std::string> _orders;
    std::vector<std::string> _deliveries;
};

AccountServer::AccountServer(ServersOf servers, Faults faults, HttpOptions options)
    : AccountServer(std::make_shared<Books>(std::move(servers), std::move(faults)), options) {}

// Every user is sent to the same game server; the chat port keeps its default.
AccountServer::AccountServer(std::string gameServer, Faults faults, HttpOptions options)
    : AccountServer([gameServer](int) { return Servers{gameServer}; }, std::move(faults), options) {}

// The base is built before _books, so the handler binds the parameter. Handler and member share
// one Books, which lets Deliveries see what the requests changed.
AccountServer::AccountServer(std::shared_ptr<Books> books, HttpOptions options)
    : HttpServer(std::bind_front(&Books::Answer, books), options), _books(books) {}

std::string AccountServer::Host() const {
    return fmt::format("127.0.0.1:{}", Port());
}

std::vector<HttpRequest> AccountServer::RequestsFor(std::string_view name) const {
    std::vector<HttpRequest> requests = Requests();
    // The whole path must match, so "facebook/order" does not also pick up longer names.
    std::erase_if(requests, [path = fmt::format("{}{}", apiPath, name)](auto& one) { return one.Path() != path; });
    return requests;
}

std::vector<std::string> AccountServer::Deliveries() const {
    return _books->Deliveries();
}

}  // namespace loopback
