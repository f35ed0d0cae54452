/*
 * Describes the components of the main screen, the trophy room and the garden window by calling
 * their own Describe functions.
 */
#include "game/main_screen/main_screen.h"
#include "game/main_screen/trophy_room.h"
#include "game/main_screen/win_decor_locations.h"

void DescribeMainScreen() {
    Game::AppExitHandler::Describe();
    Game::EscKeyHandler::Describe();
    Game::MainScreen::Describe();
    Game::TrophyRoomHelper::Describe();
    Game::Windows::DecorLocationView::Describe();
    Game::Windows::WinDecorLocations::Describe();
}
