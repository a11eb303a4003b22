#include "resources/ResList.h"

#include "engine/core/json/Json.h"

#include <fmt/format.h>

namespace game {

namespace {

bool Names(const std::vector<ResProperty>& files, std::string_view name) {
    return std::ranges::find(files, name, &ResProperty::Name) != files.end();
}

}  // namespace

Ref<ResList> ResList::Parse(std::string_view json) {
    const boost::json::value document = engine::ParseJson(json);
    if (document.is_null()) return nullptr;

    const auto list = MakeRef<ResList>();
    engine::FromJson(document, *list);
    const auto index = [&list](const std::vector<ResProperty>& files) {
        for (const ResProperty& file : files)
            list->updateFileInfoDic.Set(file.Name, {file.Name, file.Md5, file.Length});
    };
    index(list->ListBundle_A);
    for (const auto& [group, files] : list->DicBundle_C) index(files);
    return list;
}

bool ResList::IsInGroup(std::string_view fileName) const {
    return std::ranges::any_of(DicBundle_C, [fileName](const auto& group) { return Names(group.second, fileName); });
}

std::string ResList::FolderOf(std::string_view fileName, std::string_view extension) const {
    for (const ResProperty& file : ListBundle_A) {
        if (std::string_view(file.Name).substr(0, file.Name.find('.')) == fileName) return "Bundle_A";
    }
    const std::string wanted = fmt::format("{}{}.bytes", fileName, extension);
    for (const auto& [group, files] : DicBundle_C) {
        if (Names(files, wanted)) return "Bundle_C/" + group;
    }
    return {};
}

}  // namespace game
