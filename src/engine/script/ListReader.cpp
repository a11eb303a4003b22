#include "engine/script/ListReader.h"

#include "engine/script/machine/ContainerView.h"

namespace engine {

ListReader::ListReader(const Value& list) : _list(list.If<Object>()) {
    if (!list.IsNone() && !IsList(list)) list.ThrowIsNot(typeid(List));
}

int ListReader::Count() const {
    return _list ? script::Container(_list.Get()).Count() : 0;
}

Value ListReader::At(int position) const {
    script::Within(position, Count());
    return script::Container(_list.Get()).At(position);
}

bool ListReader::IsList(const Value& value) {
    const auto* view = value.If<script::View>();
    return view ? view->shape.kind == ShapeKind::List : value.If<List>() != nullptr;
}

}  // namespace engine
