// The views that `./run --show NAME` opens. One is a folder of scripts here, with
//
//     namespace Views::NAME {
//         namespace Options { int level = 1; float zoom = 1; bool bot; string lastLine; }   // --level 3 --bot --last-line hi
//         void Open() { …; Show::Settle(0.5f); }
//     }
//
// and a folder of assets. tools/play sets the options, and calls Open and the last three functions here by name.
namespace Show {

string firstView = "city";  // for a window or picture without --show

double settlesAt = -1;

// A view calls it when all that it shows has arrived. The first one takes the place of the loading screen. --picture is
// taken so many seconds later.
void Settle(float seconds = 0) {
    if (!IsComplete()) PreLoadView::UnLoad();
    settlesAt = Clock::UnscaledNow() + seconds;
}

bool IsReady() { return ClientStateManager::state == ClientState::Playing; }
bool IsComplete() { return settlesAt >= 0; }
bool HasSettled() { return settlesAt >= 0 && Clock::UnscaledNow() > settlesAt; }

}
