#pragma once

#include "collections/ILDictionary.h"
#include "foundation/Engine.h"
#include "resources/download/UpdateFileInfo.h"

namespace game {

struct ResProperty {
    std::string Name;  // of the bundle file
    std::string Md5;   // 32 lower-case digits
    int64_t Length = 0;
};
BOOST_DESCRIBE_STRUCT(ResProperty, (), (Name, Md5, Length))

// "ResList.json": which bundle files ship inside the application, and which belong to downloadable groups.
class ResList : public Object {
public:
    // Null for the JSON text null. Throws JsonError.
    static Ref<ResList> Parse(std::string_view json);

    bool IsInGroup(std::string_view fileName) const;

    // "Bundle_A", "Bundle_C/" + the group, or the empty text.
    std::string FolderOf(std::string_view fileName, std::string_view extension) const;

    std::vector<ResProperty> ListBundle_A;
    ILDictionary<std::string, std::vector<ResProperty>> DicBundle_C;

    // All files by name, as they were parsed; of two with one name the later, and a group's over a packaged one.
    ILDictionary<std::string, GameUpdate::UpdateFileInfo> updateFileInfoDic;

private:
    BOOST_DESCRIBE_CLASS(ResList, (), (ListBundle_A, DicBundle_C), (), ())
};

}  // namespace game
