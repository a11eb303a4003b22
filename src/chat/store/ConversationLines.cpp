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

// Whether none like it is there.
bool ConversationLines::Note(const ChatVO& line) {
    _mayBePrivate |= line.type == ChatType::PERSONAL;
    return _known.insert(IdentityOf(line)).second;
}

void ConversationLines::AddNew(std::span<const Value> lines, bool isFilter) {
    for (const Value& line : lines) {
        if (!Note(LineOf(line))) _repeated.push_back(IdentityOf(LineOf(line)));
    }
    _news.insert(_news.end(), lines.rbegin(), lines.rend());
    _unread += lines.size();
    if (isFilter && !RemoveRepeatedNews()) RemoveDuplicates();
}

void ConversationLines::AddMissing(std::span<const Value> lines) {
    Install(lines, List()->items);
    ChatCache::SortAllChat(*_list);
}

// A stranger among them, which only a script can have put there, throws before anything has changed.
void ConversationLines::Install(std::span<const Value> newer, std::span<const Value> older) {
    ConversationLines made;
    made._list->items.reserve(newer.size() + older.size());
    for (const std::span<const Value> part : {newer, older}) {
        for (const Value& line : part) {
            if (made.Note(LineOf(line))) made._list->items.push_back(line);
        }
    }
    made._unread = made.Count();
    *this = std::move(made);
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
