// Turns levels as people write them into level files. See docs/puzzle.md.

#include "Pack.h"

#include "engine/core/io/Files.h"
#include "puzzle/core/level/LevelSketch.h"
#include "puzzle/core/level/ZEraseGoal.h"
#include "puzzle/core/tables/ZTableManager.h"

namespace pack {

// Takes the element table, the target folder and then the sketches; the first two must be there,
// since subspan(2) relies on them.
void Levels(Arguments arguments) {
    const std::filesystem::path folder = arguments[1];
    game::ZTableManager::Instance().GetM3Element().LoadTable(Read(arguments[0]));
    for (const std::filesystem::path sketch : arguments.subspan(2)) {
        try {
            const std::string level = game::LevelFileFromSketch(Read(sketch));
            // Runs before the file is written, so a level that fails to load here leaves no new
            // file.
            game::MakeRef<game::ZEraseGoal>()->Load(
                *game::ZEraseMapData::FromText(level, sketch.string()));  // warns of idle goals
            engine::WriteFile(folder / sketch.filename().replace_extension(".json"), level);
        } catch (const std::exception& failure) {
            // Adds the sketch's name, which the failure itself may lack, and ends the run.
            throw std::invalid_argument(sketch.string() + ": " + failure.what());
        }
    }
}

}  // namespace pack
