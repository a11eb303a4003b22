// Lists, popups and effects, on the page of the UI toolkit: a line for each tab.
namespace Views::lists {

namespace Options { string tab = "Rows"; }

void Open() {
    Views::widgets::Page@ page = Views::widgets::OpenPage(Language::GetContent("lists_title"));
    page.Add("Rows", Lists::Rows);
    page.Add("Grids", Lists::Grids);
    page.Add("Clipped", Lists::Clipped);
    page.Add("Pages", Lists::Pages);
    page.Add("Effects", Lists::Effects);
    page.Add("Popups", Popups::Sheet);
    page.Add("Styles", Rewards::Styles);
    page.Add("Rewards", Rewards::Sheet);
    page.Select(Options::tab);
    Show::Settle(0.5f);
}

}
