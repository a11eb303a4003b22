/*
 * Completes the rows of NPCs, world bosses and camp rewards once their cells are read, and gives
 * out their heroes, soldiers and hordes. For NPCs and bosses, UpdatePropertyFrom refuses oversized
 * hordes, translates the name, and derives the head texture and the power tip. Horde cells stay
 * text until a getter first asks; PathsOf then looks up the zombies and a Lazy member keeps the
 * list. Heroes and soldiers are instead parsed again on each call of getHero or getSoldier.
 */
#include "config/tables/battle/NpcTables.h"

#include "config/Language.h"
#include "config/records/BindTables.h"
#include "engine/core/Log.h"
#include "engine/core/math/Scalar.h"
#include "foundation/MacroDefinition.h"
#include "foundation/log/OutputLogger.h"

namespace game {
namespace {

using HordePaths = EnemyFields::HordePaths;
using MeetZombie = std::function<void(const std::string& id, const ZombieMeta* zombie)>;

// The limit is for the sum over one cell, not for a single item; exactly 10,000 still passes.
constexpr int mostZombies = 10'000;

// The cell is taken apart only on first use; a count that would exhaust the memory then fails its row now.
void RefuseHugeHorde(std::string_view column, std::string_view cell) {
    int64_t total = 0;
    // A negative count is taken as 0, so it can't offset a large one: "a|12000,b|-5000" adds up to
    // 12000 and is refused. The 64-bit sum keeps several large counts from overflowing.
    for (const std::string_view item : Parts(cell, ',')) total += std::max(ParseOrZero<int>(*++Parts(item, '|')), 0);
    if (total > mostZombies)
        throw std::out_of_range(fmt::format("column {}: more than {} zombies", column, mostZombies));
}

// For "a|2,b|1" the list holds a's asset twice, then b's once. An empty cell gives nothing,
// whereas a cell with only unknown zombies gives an empty list.
HordePaths PathsOf(std::string_view cell, const MeetZombie& meet = {}) {
    if (cell.empty()) return std::nullopt;
    std::vector<std::string> paths;
    for (const auto& [id, count] : ParseCell<std::vector<std::pair<std::string, int>>>(cell, ",|")) {
        const ZombieMeta* zombie = ZombieMeta::Get(id);
        // Called before the filter below, so the callback also sees unknown zombies, as null, and
        // those with a count of 0.
        if (meet) meet(id, zombie);
        // Without the check on the count, a negative one would turn into a huge unsigned size for
        // insert.
        if (zombie && count > 0) paths.insert(paths.end(), count, zombie->asset);
    }
    return paths;
}

std::string_view OfTeam(int team, const std::array<std::string_view, 3>& cells,
                        const std::optional<std::vector<std::string>>& combined = {}) {
    const size_t place = team == 0 || team == 1 ? team : 2;
    // An entry of the combined cell wins even when it is empty; the team's own cell counts only
    // when the combined list is absent or too short.
    return combined && place < combined->size() ? std::string_view((*combined)[place]) : cells[place];
}

std::string_view SeparatorIn(std::string_view text) {
    return text.find(':') == text.npos ? "|" : ":";
}

std::optional<NpcMetaSoldier> SoldierOf(std::string_view text) {
    return ParseCell<std::optional<NpcMetaSoldier>>(text, SeparatorIn(text));
}

std::optional<NpcMetaHero> HeroOf(std::string_view text) {
    if (text.empty()) return std::nullopt;
    const auto fields = ParseCell<std::vector<std::string>>(text, SeparatorIn(text));
    if (fields.size() < 3) throw FormatError(fmt::format("\"{}\" is not a hero with level and stars", text));
    // Fields past the third are ignored, and the skills stay unset here; NewNpcMeta::getHero adds
    // them.
    return NpcMetaHero{fields[0], Parse<int>(fields[1]), Parse<int>(fields[2]), std::nullopt};
}

void TellEditor(std::string_view tag, std::string_view message) {
    if (MacroDefinition::ENGINE_EDITOR()) engine::Log::Error(fmt::format("{}{}", tag, message));
}

}  // namespace

void BindNpcTables(TableRegistry& tables) {
    tables.Add<ZombieMeta, NpcMetaHeroSkill, NpcMetaHero, NpcMetaSoldier, NpcMeta, NewNpcMeta, WorldBossMeta,
               NpcCenterRewardMeta>();
}

bool EnemyFields::MakeSuggestTip(std::string_view key) {
    const auto values = Split(suggestTroops, '|');
    if (values.size() < 2) return false;
    suggestTip = Language::GetContent(key, values[0], values[1]);
    return true;
}

const HordePaths& NpcFields::monsterPaths() const {
    return _monsterPaths.Get([&] { return PathsOf(ZombieGroup); });
}

void NpcFields::CompleteNpc() {
    RefuseHugeHorde("ZombieGroup", ZombieGroup);
    Translate(name);
    if (style < 0) style = level;
    headTexture = "Serialized/NpcHead/" + textureBattleReport;

    // Adds up the teams' own cells, not `soliderList`, so the total may differ from what
    // NpcMeta::getSoldier reports. A double holds the sum of three ints without overflow.
    double total = 0;
    for (const std::string_view cell : std::array<std::string_view, 3>{soilder1, soilder2, soilder3}) {
        if (const auto soldiers = SoldierOf(cell)) total += soldiers->soldierCount;
    }
    soldierCount = engine::Truncate(total);
}

const HordePaths& NpcMeta::monsterBattlePaths() const {
    return _monsterBattlePaths.Get([&] { return PathsOf(zombieAnimationGroup); });
}

std::optional<NpcMetaHero> NpcMeta::getHero(int team) const {
    return HeroOf(OfTeam(team, {hero1, hero2, hero3}, HeroList));
}

std::optional<NpcMetaSoldier> NpcMeta::getSoldier(int team) const {
    return SoldierOf(OfTeam(team, {soilder1, soilder2, soilder3}, soliderList));
}

void NpcMeta::UpdatePropertyFrom(const MetaRow& row) {
    RefuseHugeSize();
    RefuseHugeHorde("zombieAnimationGroup", zombieAnimationGroup);
    ReadCell(row, "soilder", soliderList);
    ReadCell(row, "hero", HeroList);
    CompleteNpc();
    if (suggestTroops.empty()) TellEditor("NpcMeta=>suggestTroops", " suggestTroops Is  Null  Or  Empty  !!!");
    // Two values are not required here: the row loads without a tip, while NewNpcMeta fails.
    MakeSuggestTip("npcPowerTips001");
}

std::optional<std::vector<std::string>> NewNpcMeta::dropGroup() const {
    if (npcReward.empty()) return std::nullopt;
    std::vector<std::string> groups;
    for (const std::string_view item : Parts(npcReward, ',')) groups.emplace_back(*Parts(item, '|'));
    return groups;
}

std::optional<NpcMetaHero> NewNpcMeta::getHero(int team) const {
    auto hero = HeroOf(OfTeam(team, {hero1, hero2, hero3}));
    if (!hero) return hero;
    // Skills have cells of their own, picked by the same team rule; "s1|5,s2|3" gives s1 at level
    // 5 and s2 at level 3.
    hero->skills = ParseCell<std::vector<NpcMetaHeroSkill>>(OfTeam(team, {hero1Skill, hero2Skill, hero3Skill}), ",|");
    return hero;
}

std::optional<NpcMetaSoldier> NewNpcMeta::getSoldier(int team) const {
    return SoldierOf(OfTeam(team, {soilder1, soilder2, soilder3}));
}

void NewNpcMeta::UpdatePropertyFrom(const MetaRow&) {
    CompleteNpc();
    if (!MakeSuggestTip("npcPowerTips001")) throw FormatError("suggestTroops needs two values");
}

const HordePaths& WorldBossMeta::monsterPaths() const {
    return _monsterPaths.Get([&] { return MakeHorde(ZombieGroup); });
}

const HordePaths& WorldBossMeta::monsterBattlePaths() const {
    return _monsterBattlePaths.Get([&] { return MakeHorde(zombieAnimationGroup); });
}

HordePaths WorldBossMeta::MakeHorde(std::string_view cell) const {
    return PathsOf(cell, [&](const std::string& zombieId, const ZombieMeta* zombie) {
        if (!zombie) return OutputLogger::Error("zombized id exception :" + zombieId);
        // Each known zombie overwrites the flag, so the last one in the cell decides, even with a
        // count of 0.
        Is3DModel = zombie->type == 2;
    });
}

void WorldBossMeta::UpdatePropertyFrom(const MetaRow& row) {
    RefuseHugeSize();
    RefuseHugeHorde("zombieAnimationGroup", zombieAnimationGroup);
    RefuseHugeHorde("ZombieGroup", ZombieGroup);
    Translate(name);
    headTexture = "Serialized/BossHead/" + textureBattleReport;
    // `suggestTroops` comes from a column with another name, and must be read before
    // MakeSuggestTip splits it.
    ReadCell(row, "suggestRallyTroops", suggestTroops);
    if (MakeSuggestTip("bossPowerTips001")) return;
    TellEditor("MetaBase<WorldBossMeta.UpdatePropertyFrom",
               suggestTroops.empty() ? " string.IsNullOrEmpty(suggestTroops) Is TRue!!"
                                     : " suggestTroops.IndexOf(CommonUtil.lineSeparator) == -1!!");
}

void NpcCenterRewardMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(name);
}

}  // namespace game
