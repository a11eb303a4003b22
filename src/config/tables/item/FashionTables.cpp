/*
 * Completes a skin row after its plain columns are filled, and answers queries over the loaded
 * skins. UpdatePropertyFrom reads the unlock ways and sends both buff cells through GenBuffArray,
 * while the queries filter rows by shop flag or by type.
 */
#include "config/tables/item/FashionTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindFashionTables(TableRegistry& tables) {
    tables.Add<FashionType, UnlockTimeType, UnlockMethod, CityModelType, FashionMeta::BuffStruct,
               FashionMeta::UnlockParams, FashionMeta>();
}

bool FashionMeta::IsDefaultUnlock() const {
    // One way other than Default makes this false. GetDefaultMetas goes by the shop flag instead,
    // so the two can disagree.
    return std::ranges::all_of(unlockParameters,
                               [](const UnlockParams& way) { return way.unlockMethod == UnlockMethod::Default; });
}

std::vector<const FashionMeta*> FashionMeta::GetDefaultMetas() {
    return Where([](const FashionMeta* skin) { return !skin->shop; });
}

std::vector<const FashionMeta*> FashionMeta::GetByType(FashionType type) {
    return Where([&](const FashionMeta* skin) { return skin->fashionType == type; });
}

FashionMeta::Buffs FashionMeta::GenBuffArray(std::string_view rawString) {
    // None, not an empty list, stands for a cell without buffs.
    if (rawString.empty()) return std::nullopt;
    std::vector<BuffStruct> buffs;
    for (const std::string_view entry : Parts(rawString, ',')) {
        const auto [property, value] = ParseIdAndAmount<float>(entry);
        buffs.push_back({property, value});
    }
    return buffs;
}

void FashionMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name, skinDec, briefTitle, briefIntroduction);
    // The two icon types keep the path as the table gives it.
    if (fashionType != FashionType::ChatIcon && fashionType != FashionType::HeadIcon) {
        bigIcon = "Materials/Fashion/" + bigIcon;
    }
    ReadCell(row, "resourceType", modelType);

    ReadCell(row, "unlockParameter", unlockParameters, ",|");
    for (UnlockParams& way : unlockParameters) {
        // Texts to their users, but numbers in the table.
        way.itemId = fmt::to_string(Parse<int>(way.itemId));
        way.value = fmt::to_string(Parse<int>(way.value));
    }
    // An empty cell becomes one permanent Default way, so IsDefaultUnlock holds. Added after the
    // loop, which would put its empty texts through Parse.
    if (unlockParameters.empty())
        unlockParameters.push_back({UnlockTimeType::Permanent, "", UnlockMethod::Default, ""});

    activeBuff = GenBuffArray(row.ReadString("usingBuff"));
    unlockBuff = GenBuffArray(row.ReadString("unlockBuff"));
}

}  // namespace game
