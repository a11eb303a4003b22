#pragma once

#include "chat/records/ChatVO.h"

#include <boost/unordered/unordered_flat_set.hpp>

namespace game {

// The lines of one conversation, newest first. What it costs to add some doesn't depend on how many there are.
class ConversationLines {
public:
    size_t Count() const { return _news.size() + _list->items.size(); }
    ChatVO& At(size_t place) const;

    // Who removes lines from it removes them here. New lines don't enter it, but the next one.
    Ref<engine::List> List() const;

    // The first that passes, or null.
    template <class Test>
    ChatVO* Find(Test passes) const {
        for (size_t place = 0; place < Count(); ++place) {
            if (ChatVO& line = At(place); passes(line)) return &line;
        }
        return nullptr;
    }

    // Of lines with one id and sender (of invitations: alliance) the first stays, also of earlier ones, unless
    // isFilter is false.
    void AddNew(std::span<const Value> lines, bool isFilter);
    void AddOlder(std::span<const Value> lines) { Install(List()->items, lines); }
    void AddMissing(std::span<const Value> lines);  // where their times belong
    void RemoveDuplicates() { Install(List()->items, {}); }

    bool Holds(const ChatVO& line) const;  // or one that would count as its duplicate
    bool HasPrivate() const;
    bool Read(int now);  // whether a line was unread

private:
    using Identity = std::pair<int64_t, int64_t>;

    static Identity IdentityOf(const ChatVO& line);
    bool Note(const ChatVO& line);
    void Install(std::span<const Value> newer, std::span<const Value> older);
    bool RemoveRepeatedNews();

    mutable Ref<engine::List> _list = MakeRef<engine::List>();
    mutable std::vector<Value> _news;  // the newest last; they join the list when somebody asks for that

    // These may also tell of lines that were removed from the list.
    boost::unordered_flat_set<Identity> _known;
    std::vector<Identity> _repeated;  // once for each time that it has come again
    bool _mayBePrivate = false;
    size_t _unread = 0;  // all further ones have been read
};

}  // namespace game
