#include "chat/store/ConversationLines.h"

#include "chat/store/ChatCache.h"

namespace game {

ChatVO& ConversationLines::At(size_t place) const {
    return LineOf(place < _news.size() ? _news[_news.size() - 1 - place] : _list->items[place - _news.size()]);
}

Ref<engine::List> ConversationLines::List() const {
    if (_news.empty()) return _list;
    const auto joined = MakeRef<engine::List>();
    joined->items.reserve(Count());
    joined->items.assign(_news.rbegin(), _news.rend());
    joined->items.insert(joined->items.end(), _list->items.begin(), _list->items.end());
    _news.clear();
    return _list = joined;
}

// An invitation has no sender.
ConversationLines::Identity ConversationLines::IdentityOf(const ChatVO& line) {
    return {line.id, line.isAllianceInviteMessage() ? line.from_allianceid : line.from_id};
}

void ConversationLines::Note(const ChatVO& line) {
    if (const Identity identity = IdentityOf(line); !_known.insert(identity).second) _repeated.push_back(identity);
    _mayBePrivate |= line.type == ChatType::PERSONAL;
}

void ConversationLines::AddNew(std::span<const Value> lines, bool isFilter) {
    for (const Value& line : lines) Note(LineOf(line));
    _news.insert(_news.end(), lines.rbegin(), lines.rend());
    _unread += lines.size();
    if (isFilter && !RemoveRepeatedNews()) RemoveDuplicates();
}

void ConversationLines::AddOlder(std::span<const Value> lines) {
    for (const Value& line : lines) Note(LineOf(line));
    std::vector<Value>& all = List()->items;
    all.insert(all.end(), lines.begin(), lines.end());
    _unread = Count();
    if (!_repeated.empty()) RemoveDuplicates();
}

void ConversationLines::AddMissing(std::span<const Value> lines) {
    AddNew(lines, false);
    RemoveDuplicates();
    ChatCache::SortAllChat(*_list);
    _unread = Count();
}

// Most are of one second, so the earlier one is near. False when one isn't among the news.
bool ConversationLines::RemoveRepeatedNews() {
    for (const Identity& repeated : _repeated) {
        const auto isIt = [&](const Value& line) { return IdentityOf(LineOf(line)) == repeated; };
        const auto end = _news.rend(), newest = std::find_if(_news.rbegin(), end, isIt);
        const auto earlier = newest == end ? end : std::find_if(newest + 1, end, isIt);
        if (earlier == end) return false;
        _news.erase(earlier.base() - 1);
    }
    _repeated.clear();
    return true;
}

void ConversationLines::RemoveDuplicates() {
    const Ref<engine::List> all = List();
    _list = MakeRef<engine::List>();
    _list->items.reserve(all->items.size());
    _known.clear();
    for (const Value& line : all->items) {
        if (_known.insert(IdentityOf(LineOf(line))).second) _list->items.push_back(line);
    }
    _repeated.clear();
}

bool ConversationLines::Holds(const ChatVO& line) const {
    const Identity wanted = IdentityOf(line);
    return _known.contains(wanted) && Find([&](const ChatVO& each) { return IdentityOf(each) == wanted; });
}

bool ConversationLines::HasPrivate() const {
    return _mayBePrivate && Find([](const ChatVO& line) { return line.type == ChatType::PERSONAL; });
}

bool ConversationLines::Read(int now) {
    bool changed = false;
    for (size_t place = 0; place < std::min(_unread, Count()); ++place) {
        ChatVO& line = At(place);
        if (line.read_at >= 1) continue;
        line.read_at = now;
        changed = true;
    }
    _unread = 0;
    return changed;
}

}  // namespace game
