/*
 * Runs three kinds of list load and reports the end of each through one completion. The first two
 * start their loads in a loop and count the arrivals down; the third starts a load only when the
 * one before has arrived. A completion is taken out of its field before it runs, so it comes at
 * most once for a call and may itself start the next one. The callbacks hold a Ref to their
 * request, which keeps it alive while they wait.
 */
#include "resources/loaders/MultipleLoads.h"

#include "engine/core/Log.h"
#include "engine/core/types/TypeInfo.h"
#include "resources/ResourceFacade.h"
#include "resources/ResourceManager.h"

#include <fmt/format.h>

namespace game {

namespace {

// Returns the text it logs, so that the template request can hand the same words to its
// completion.
std::string ReportFailure(std::string_view name, bool flag) {
    std::string text = fmt::format("Load failed: {}, {}", name, Value(flag).ToText());
    engine::Log::Error(text);
    return text;
}

}  // namespace

void MultipleAsyncResLoadRequest::LoadAsync(const std::vector<LoadResource>& entries, Completion onLoadDone) {
    const Ref<MultipleAsyncResLoadRequest> self(this);
    Cancel();
    _onLoadDone = std::move(onLoadDone);
    _awaited = entries.size();
    // A load may arrive inside the loop below, before its resource is in the list. With two
    // entries that do so, _awaited falls from 2 to 0 while this is still false, and the completion
    // waits for the check after the loop.
    _allIssued = false;

    const int call = _call;
    const auto arrive = [self, call](Resource& resource) {
        if (self->_call == call) self->OnArrival(resource);
    };
    for (const LoadResource& entry : entries) {
        const Ref<Resource> resource = ResourceManager::Instance().LoadAsync(entry.path, entry.resType, arrive);
        // An arrival inside LoadAsync can fail and run the completion, which may cancel or start
        // another call. The list then belongs to that call, so nothing more may be added to it.
        if (_call != call) return;
        _resources.push_back(resource);
    }
    _allIssued = true;
    if (_awaited == 0) Finish();
}

// The loads themselves go on; the new number makes their arrivals fail the comparison in
// LoadAsync.
void MultipleAsyncResLoadRequest::Cancel() {
    ++_call;
    _resources.clear();
    _onLoadDone = nullptr;
}

void MultipleAsyncResLoadRequest::OnArrival(const Resource& resource) {
    if (!resource.Asset) {
        ReportFailure(resource.Name, resource.IsLoaded());
        // A failure leaves the count as it is, so later arrivals can't bring it to 0, and a second
        // failure finds no completion left.
        Finish();
    } else if (--_awaited == 0 && _allIssued) {
        Finish();
    }
}

void MultipleAsyncResLoadRequest::Finish() {
    // A copy of the list, since the completion may start the next call.
    if (const Completion done = std::exchange(_onLoadDone, nullptr)) done(std::vector(_resources));
}

Ref<MultipleAsyncResourceLoadRequest> MultipleAsyncResourceLoadRequest::Create(bool prewarm) {
    return MakeRef<MultipleAsyncResourceLoadRequest>(prewarm);
}

void MultipleAsyncResourceLoadRequest::LoadTemplatesAsync(const std::vector<std::string>& paths,
                                                          Completion onLoadDone) {
    const Ref<MultipleAsyncResourceLoadRequest> self(this);
    Cancel();
    _onLoadDone = std::move(onLoadDone);
    ResourceFacade& facade = ResourceFacade::instance();
    for (const std::string& path : paths) {
        if (facade.HasTemplate(path)) continue;
        const auto request = facade.LoadTemplateAsync(path, _prewarm);
        request->set_callback([self](IAsyncResourceRequest& arrived) { self->OnArrival(arrived); });
        _requests.emplace_back(request);
    }
    // Only the loads that were started count. When every path was skipped this is 0, and the
    // completion runs before the method returns.
    _awaited = _requests.size();
    if (_awaited == 0) Finish({});
}

void MultipleAsyncResourceLoadRequest::Cancel() {
    // The callbacks of the requests may hold the last references to this object, so it keeps
    // itself alive while they are disposed of.
    const Ref<MultipleAsyncResourceLoadRequest> self(this);
    _onLoadDone = nullptr;
    for (IAsyncResourceRequest* request : std::exchange(_requests, {})) {
        if (request) request->Dispose();
    }
}

void MultipleAsyncResourceLoadRequest::OnArrival(const IAsyncResourceRequest& request) {
    if (!request.isDone() || !request.asset()) return Finish(ReportFailure(request.id(), request.isDone()));
    if (--_awaited == 0) Finish({});
}

void MultipleAsyncResourceLoadRequest::Finish(const std::string& error) {
    if (const Completion done = std::exchange(_onLoadDone, nullptr)) done(error, data);
}

void MultiLoadObjects::LoadObjectList(std::vector<std::string> paths, std::vector<std::type_index> types,
                                      OnCallBackStringList callback, bool) {
    // Checked before anything is changed, so a throw leaves a running load as it was. Three paths
    // with two types name paths[2]; surplus types are ignored.
    if (types.size() < paths.size()) throw std::invalid_argument("There is no type for " + paths[types.size()]);
    const Ref<MultiLoadObjects> self(this);
    if (_request) _request->Dispose();
    _paths = std::move(paths);
    _types = std::move(types);
    _callback = std::move(callback);
    _index = 0;
    LoadNext();
}

void MultiLoadObjects::LoadObjectList(std::vector<std::string> paths, const std::vector<std::string>& typeNames,
                                      OnCallBackStringList callback, bool preLoad) {
    std::vector<std::type_index> types;
    for (const std::string& name : typeNames) {
        const engine::TypeInfo* type = engine::Types::Find(name);
        if (!type) throw std::invalid_argument("There is no type " + name);
        types.emplace_back(*type->Own().id);
    }
    LoadObjectList(std::move(paths), std::move(types), std::move(callback), preLoad);
}

// Each arrival moves _index on and calls this again, until _index equals the number of paths. An
// empty list completes at once.
void MultiLoadObjects::LoadNext() {
    if (_index == _paths.size()) {
        // The completion gets a copy, because a new call made from it adds to _ids.
        if (const auto done = std::exchange(_callback, nullptr)) done(std::vector(_ids));
        return;
    }
    _request = ResourceFacade::instance().LoadObjectAsync(_paths[_index], _types[_index], {}, true);
    _request->set_callback([self = Ref<MultiLoadObjects>(this)](IAsyncResourceRequest& arrived) {
        self->_ids.push_back(arrived.id());
        ++self->_index;
        self->LoadNext();
    });
}

}  // namespace game
