#pragma once

#include "resources/IAsyncResourceRequest.h"
#include "resources/Resource.h"

#include <typeindex>

// Three ways to load a list and hear once that all of it has arrived. Make each by MakeRef: its loads keep it alive.
// A new call ends the one before, whose completion never comes. Main thread only.

namespace game {

// Resources side by side. Each entry takes a reference, which the completion's owner gives back.
class MultipleAsyncResLoadRequest : public Object {
public:
    struct LoadResource {
        std::string path;  // the full name
        ResourceType resType = ResourceType::Template;

        BOOST_DESCRIBE_CLASS(LoadResource, (), (path, resType), (), ())
    };
    using Completion = std::function<void(const std::vector<Ref<Resource>>&)>;

    // The completion gets the resources in the order of the entries: when all are there, or at the first failure.
    void LoadAsync(const std::vector<LoadResource>& entries, Completion onLoadDone);

    // Releases nothing.
    void Cancel();

private:
    void OnArrival(const Resource& resource);
    void Finish();

    int _call = 0;  // tells the arrivals of an earlier call apart
    size_t _awaited = 0;
    bool _allIssued = false;
    Completion _onLoadDone;
    std::vector<Ref<Resource>> _resources;

    BOOST_DESCRIBE_CLASS(MultipleAsyncResLoadRequest, (), (LoadAsync, Cancel), (), ())
};

// Templates side by side, through the facade; those that are loaded already are skipped. The references stay taken,
// and without `prewarm` each arrival leaves an instance in the scene.
class MultipleAsyncResourceLoadRequest : public Object {
public:
    using Completion = std::function<void(const std::string& error, Value data)>;  // the error is empty on success

    explicit MultipleAsyncResourceLoadRequest(bool prewarm) : _prewarm(prewarm) {}
    static Ref<MultipleAsyncResourceLoadRequest> Create(bool prewarm);

    // The first failure completes it at once.
    void LoadTemplatesAsync(const std::vector<std::string>& paths, Completion onLoadDone);
    void Cancel();

    Value data;

private:
    void OnArrival(const IAsyncResourceRequest& request);
    void Finish(const std::string& error);

    const bool _prewarm;
    size_t _awaited = 0;
    Completion _onLoadDone;
    std::vector<Weak<IAsyncResourceRequest>> _requests;

    BOOST_DESCRIBE_CLASS(MultipleAsyncResourceLoadRequest, (), (Create, LoadTemplatesAsync, Cancel, data), (), ())
};

// Objects one after the other, all prewarmed. Failures aren't noticed.
class MultiLoadObjects : public Object {
public:
    using OnCallBackStringList = std::function<void(const std::vector<std::string>&)>;

    // The completion gets the ids of all calls so far. Throws std::invalid_argument when a path has no type.
    void LoadObjectList(std::vector<std::string> paths, std::vector<std::type_index> types,
                        OnCallBackStringList callback, bool preLoad = false);
    void LoadObjectList(std::vector<std::string> paths, const std::vector<std::string>& typeNames,
                        OnCallBackStringList callback, bool preLoad = false);

private:
    void LoadNext();

    size_t _index = 0;
    std::vector<std::string> _paths;
    std::vector<std::type_index> _types;
    OnCallBackStringList _callback;
    std::vector<std::string> _ids;
    Weak<IAsyncResourceRequest> _request;

    using Texts = std::vector<std::string>;
    BOOST_DESCRIBE_CLASS(MultiLoadObjects, (), ((void(Texts, const Texts&, OnCallBackStringList, bool))LoadObjectList),
                         (), ())
};

}  // namespace game
