#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

// Alternative addresses of one service, with a current choice that is remembered across runs.
class URLList : public engine::Object {
public:
    using Changed = std::function<void(const std::string& url)>;

    // `key` names the stored preference. The first address is the current one.
    URLList(std::string key, std::vector<std::string> urls, Changed onChanged = {});

    static engine::Ref<URLList> Make(std::string key, std::vector<std::string> urls, Changed onChanged = {}) {
        return engine::MakeRef<URLList>(std::move(key), std::move(urls), std::move(onChanged));
    }

    const std::string& Url() const { return _url; }
    int RetryCount() const;  // one try for each address, and at least one

    // A stored address that is no longer listed gives way to the first.
    void Load();
    void Save() const;

    // Goes round to the next address and tells onChanged. False when there is no other, or the current isn't listed.
    bool Next();

private:
    std::string _key;
    std::vector<std::string> _urls;
    std::string _url;
    Changed _onChanged;

    BOOST_DESCRIBE_CLASS(URLList, (), (Make, Url, RetryCount, Load, Save, Next), (), ())
};

}  // namespace game
