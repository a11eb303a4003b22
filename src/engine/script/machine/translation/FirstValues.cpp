#include "engine/script/machine/translation/FirstValues.h"

#include "engine/script/machine/Inside.h"
#include "engine/script/machine/Marshal.h"

#include <boost/graph/adjacency_list.hpp>
#include <boost/graph/strong_components.hpp>

#include <unordered_map>

namespace engine::script {
namespace {

// Which variables and functions use which, of those that first values can come to.
class Uses {
public:
    explicit Uses(asCModule& module) : _engine(*module.GetEngine()) {
        FindBodies(module);
        for (auto at = module.m_scriptGlobals.List(); at; at++) {
            _places.emplace(at->GetAddressOfValue(), _places.size());
        }
        for (auto at = module.m_scriptGlobals.List(); at; at++) {
            const size_t user = _places.at(at->GetAddressOfValue());
            Use(user, at->GetInitFunc(), /*atOnce=*/true);
            if (const asITypeInfo* type = at->type.GetTypeInfo()) Use(user, *type);
        }
        while (!_unread.empty()) {
            const asIScriptFunction& next = *_unread.back();
            _unread.pop_back();
            Read(next);
        }
    }

    // For each variable a number, which is higher than those of all that it uses and that don't use it. What use each
    // other have a second number alike, in which only what they need at once counts: a function that is named there, as
    // a handler is, may be for later.
    std::vector<std::pair<int, int>> Ranks() {
        const std::vector<int> first = RanksIn(_uses);
        // What lies outside of a circle has no say in its order.
        remove_edge_if([&](auto need) { return first[source(need, _needs)] != first[target(need, _needs)]; }, _needs);
        const std::vector<int> second = RanksIn(_needs);
        std::vector<std::pair<int, int>> ranks(first.size());
        std::ranges::transform(first, second, ranks.begin(), [](int a, int b) { return std::pair(a, b); });
        return ranks;
    }

private:
    using Graph = boost::adjacency_list<boost::setS, boost::vecS, boost::directedS>;

    std::vector<int> RanksIn(Graph& graph) const {
        while (num_vertices(graph) < _places.size()) add_vertex(graph);
        std::vector<int> ranks(_places.size());
        boost::strong_components(graph, ranks.data());
        return ranks;
    }

    // Which ones a call of a virtual method or through an interface may mean.
    void FindBodies(const asIScriptModule& module) {
        for (asUINT i = 0; i < module.GetObjectTypeCount(); ++i) {
            const asITypeInfo& type = *module.GetObjectTypeByIndex(i);
            for (asUINT place = 0; place < type.GetMethodCount(); ++place) {
                const asIScriptFunction* body = type.GetMethodByIndex(place, false);
                _bodies[type.GetMethodByIndex(place)].push_back(body);
                for (asUINT face = 0; face < type.GetInterfaceCount(); ++face) {
                    const asITypeInfo& interface = *type.GetInterface(face);
                    for (asUINT method = 0; method < interface.GetMethodCount(); ++method) {
                        const asIScriptFunction* declared = interface.GetMethodByIndex(method);
                        if (SignatureOf(*declared) == SignatureOf(*body)) _bodies[declared].push_back(body);
                    }
                }
            }
        }
    }

    static int SignatureOf(const asIScriptFunction& function) {
        return static_cast<const asCScriptFunction&>(function).signatureId;
    }

    // The place of what is used, and whether it is new.
    std::pair<size_t, bool> AddUse(size_t user, const void* used, bool atOnce) {
        const auto [found, isNew] = _places.try_emplace(used, _places.size());
        add_edge(user, found->second, _uses);
        if (atOnce) add_edge(user, found->second, _needs);
        return {found->second, isNew};
    }

    void Use(size_t user, const asIScriptFunction* function, bool atOnce) {
        if (function && AddUse(user, function, atOnce).second) _unread.push_back(function);
    }

    // Its objects may end there, and an array also makes, copies, finds and sorts its elements.
    void Use(size_t user, const asITypeInfo& type) {
        const auto [place, isNew] = AddUse(user, &type, /*atOnce=*/true);
        if (!isNew) return;
        for (asUINT i = 0; i < type.GetBehaviourCount(); ++i) {
            asEBehaviours kind;
            const asIScriptFunction* function = type.GetBehaviourByIndex(i, &kind);
            if (kind == asBEHAVE_DESTRUCT) Use(place, function, /*atOnce=*/false);
        }
        for (asUINT i = 0; i < type.GetSubTypeCount(); ++i) {
            const asCObjectType* element = CastToObjectType(static_cast<asCTypeInfo*>(type.GetSubType(i)));
            if (!element) continue;
            Use(place, *element);
            Use(place, _engine.GetFunctionById(element->GetDefaultMaker()), /*atOnce=*/true);
            for (asUINT method = 0; method < element->GetMethodCount(); ++method) {
                const asIScriptFunction* function = element->GetMethodByIndex(method, true);
                const std::string_view name = function->GetName();
                if (name == "opEquals" || name == "opCmp" || name == "opAssign") Use(place, function, /*atOnce=*/true);
            }
        }
    }

    void Read(const asIScriptFunction& function) {
        const size_t user = _places.at(&function);
        if (const auto bodies = _bodies.find(&function); bodies != _bodies.end()) {
            for (const asIScriptFunction* body : bodies->second) Use(user, body, /*atOnce=*/true);
        }

        asUINT size = 0;
        const asDWORD* const code = const_cast<asIScriptFunction&>(function).GetByteCode(&size);
        for (const asDWORD* at = code; at < code + size;) {
            const auto instruction = static_cast<asEBCInstr>(*reinterpret_cast<const asBYTE*>(at));
            const auto pointer = [&] { return Load<const void*>(at + 1); };
            switch (instruction) {
                case asBC_CALL:
                case asBC_CALLINTF: Use(user, _engine.GetFunctionById(asBC_INTARG(at)), /*atOnce=*/true); break;
                case asBC_FuncPtr: Use(user, static_cast<const asCScriptFunction*>(pointer()), /*atOnce=*/false); break;
                case asBC_ALLOC:
                    Use(user, _engine.GetFunctionById(asBC_INTARG(at + AS_PTR_SIZE)), /*atOnce=*/true);
                    [[fallthrough]];
                case asBC_OBJTYPE:
                case asBC_FREE:
                case asBC_REFCPY:
                case asBC_RefCpyV: Use(user, *static_cast<const asCTypeInfo*>(pointer())); break;
                case asBC_PGA:
                case asBC_PshGPtr:
                case asBC_LDG:
                case asBC_PshG4:
                case asBC_LdGRdR4:
                case asBC_CpyGtoV4:
                case asBC_CpyVtoG4:
                case asBC_SetG4:
                    if (const auto variable = _places.find(pointer()); variable != _places.end()) {
                        AddUse(user, variable->first, /*atOnce=*/true);
                    }
                    break;
                default: break;
            }
            at += asBCTypeSize[asBCInfo[instruction].type];
        }
    }

    const asIScriptEngine& _engine;
    std::unordered_map<const void*, std::vector<const asIScriptFunction*>> _bodies;
    std::unordered_map<const void*, size_t> _places;  // of functions, types, and variables by their value's address
    std::vector<const asIScriptFunction*> _unread;
    Graph _uses, _needs;  // the second has what is used at once
};

}  // namespace

void OrderFirstValues(asIScriptModule& module) {
    auto& inside = static_cast<asCModule&>(module);
    const std::vector<std::pair<int, int>> ranks = Uses(inside).Ranks();
    std::vector<std::pair<std::pair<int, int>, asCGlobalProperty*>> variables;
    for (auto at = inside.m_scriptGlobals.List(); at; at++) variables.emplace_back(ranks[variables.size()], *at);
    std::ranges::stable_sort(variables, {}, [](const auto& each) { return each.first; });

    asCSymbolTable<asCGlobalProperty> ordered;
    for (const auto& [rank, variable] : variables) ordered.Put(variable);
    inside.m_scriptGlobals.SwapWith(ordered);
}

}  // namespace engine::script
