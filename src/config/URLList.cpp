#include "config/URLList.h"

#include "engine/device/Prefs.h"

#include <algorithm>

namespace game {

URLList::URLList(std::string key, std::vector<std::string> urls, Changed onChanged)
    : _key(std::move(key)),
      _urls(std::move(urls)),
      _url(_urls.empty() ? "" : _urls.front()),
      _onChanged(std::move(onChanged)) {}

int URLList::RetryCount() const {
    return std::max(static_cast<int>(_urls.size()), 1);
}

void URLList::Load() {
    const std::string stored = engine::Prefs::GetText(_key);
    if (stored.empty()) return;
    _url = _urls.empty() || std::ranges::count(_urls, stored) > 0 ? stored : _urls.front();
}

void URLList::Save() const {
    if (!_url.empty()) engine::Prefs::SetText(_key, _url);
}

bool URLList::Next() {
    const auto current = std::ranges::find(_urls, _url);
    if (_urls.size() < 2 || current == _urls.end()) return false;
    _url = current + 1 == _urls.end() ? _urls.front() : *(current + 1);
    // Copies, since the callback may switch again or end this list.
    if (const Changed changed = _onChanged) changed(std::string(_url));
    return true;
}

}  // namespace game
