// The UI toolkit, one sheet to a tab.
namespace Views::widgets {

namespace Options { string tab = "Skins"; }

// Fills an object in the middle of the page, with 1000 by 1500 units around it.
funcdef void SheetBuilder(Transform@ parent);

class Sheet {
    Sheet(const string&in name, SheetBuilder@ builder) { title = name; @build = builder; }
    string title;
    SheetBuilder@ build;
    SceneObject@ object;  // made when it is first shown
}

array<Sheet@> Sheets() {
    return {
        Sheet("Skins", function(parent) {})
    };
}

void Open() {}

}
