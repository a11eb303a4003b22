/*
 * Registers the client tables and answers look-ups on their rows. A bundle's place comes from
 * three caches filled on demand: the answer for the name, the index of rows by name and the list
 * of prefix rows. The table must be loaded before the first look-up, or 100000 would be kept for
 * that name.
 */
#include "config/tables/client/ClientTables.h"

#include "config/records/BindTables.h"
#include "foundation/MacroDefinition.h"

namespace game {
namespace {

int FindSort(std::string_view bundleName) {
    if (const BundleSort_QRVMeta* exact = BundleSort_QRVMeta::GetByBundleName(bundleName)) return exact->Sort;
    for (const BundleSort_QRVMeta* prefix : BundleSort_QRVMeta::GetHavePreBundleSort()) {
        // Row order decides between prefixes that both fit: with "ui_" at 5 before "ui_hero" at 2,
        // "ui_hero_1" gets 5.
        if (bundleName.starts_with(prefix->BundleName)) return prefix->Sort;
    }
    return 100000;
}

}  // namespace

void BindClientTables(TableRegistry& tables) {
    tables.Add<BundleSort_QRVMeta, BundleWithFunctionMeta, StarCommentMeta, Key_QRVMeta, RemindInfoMeta>();
}

int BundleSort_QRVMeta::GetSortByBundleName(std::string_view bundleName) {
    static ILDictionary<std::string, int> answers;
    if (!answers.ContainsKey(bundleName)) answers.Set(std::string(bundleName), FindSort(bundleName));
    return answers[bundleName];
}

const BundleSort_QRVMeta* BundleSort_QRVMeta::GetByBundleName(std::string_view bundleName) {
    static LastWins<std::string, const BundleSort_QRVMeta*> byName;
    if (byName.Count() == 0) {
        for (const BundleSort_QRVMeta* row : array()) byName.Add(row->BundleName, row);
    }
    return byName[bundleName];
}

std::span<const BundleSort_QRVMeta* const> BundleSort_QRVMeta::GetHavePreBundleSort() {
    static const auto prefixes = Where([](const BundleSort_QRVMeta* row) { return row->boolPre == 1; });
    return prefixes;
}

const StarCommentMeta* StarCommentMeta::GetStarCommentMeta() {
    return FirstWhere([](const StarCommentMeta* prompt) {
        return prompt->channel == "google" || (MacroDefinition::ENGINE_IOS() && prompt->channel == "apple");
    });
}

void StarCommentMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(des_1, des_2, title);
    // The column is named star, unlike the field, so it is read by hand.
    ReadCell(row, "star", showFiveStar);
}

void Key_QRVMeta::UpdatePropertyFrom(const MetaRow&) {
    sn = id;
}

}  // namespace game
