// The board as a player has it: the game's own content and a new database.
#pragma once
#include <fmt/format.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/container.h"
#include "engine/scripting/lua_file_system.h"
#include "game/merge_board/rules/board_storage.h"
#include "game/merge_board/rules/merge_game_resource_manager.h"
#include "game/startup/registration.h"
#include "platform/objects/template.h"
#include "platform/outside/environment.h"
#include "tests/database.h"
#include "tests/game/stub_services.h"

namespace Game::MergeGames {

struct GameScripts {
    GameScripts() {
        DescribeProgram();
        Register();
    }
    static void Register() {
        using namespace DeduzUrazod;
        Container::Register<ILuaFileSystem>(
            std::make_shared<NativeLuaScriptsFileSystem>(PONDRA_SOURCE "/content/scripts"));
    }
    ~GameScripts() { DeduzUrazod::EndRun(); }
};

// The board's services, registered as in the game.
struct MergeServices : StubServices {
    std::shared_ptr<IDbAccess> rows = std::make_shared<DbAccess>();
    std::shared_ptr<MergeGameResourceManager> manager = std::make_shared<MergeGameResourceManager>(rows);
    MergeGameResourceManager& resources = *manager;

    MergeServices() {
        Register();
        // As if there were an animated figure of each box.
        Template::SetReader([](const std::string&) { return std::optional<std::string>(""); });
        resources.OneTimeInit();
        Template::SetReader({});
    }
    void Register() {
        using DeduzUrazod::Container;
        StubServices::Register();
        Container::Register<IDbAccess>(rows);
        Container::Register<IMergeGameBaseResourceManager>(manager);
        Container::Register<IMergeGameResourceManager>(manager);
    }
};

struct BoardOnly : GameDatabase, GameScripts, MergeServices {
    BoardStorage storage{rows, resources.PropsStorage()};
    NoStoryBoxes story;

    // Returns the board as the next start of the game loads it.
    Board Open() {
        Board board(resources.Settings());
        storage.Fill(board);
        return board;
    }
};

// Returns each cell with its stored state.
inline std::string Cells(const Board& board) {
    std::string text;
    for (const BoardCell& cell : board) {
        const auto data = cell.Item.GetData();
        text += fmt::format("{}{}{} ", cell.Item.BlockLevel() ? "#" : "", cell.Item.Key, data.value_or(""));
    }
    return text;
}

// Does anything that a player can do: mostly with existing items, sometimes moves that make no sense.
inline BoardEvents PlayAtRandom(const Board& board, BoardMoves& moves, int64_t now) {
    Random& random = TheEnvironment().random;
    const auto any = [&] { return random.Range(0, board.CellsCount()); };
    int cell = any();
    for (int i = 0; i < 20 && (!board[cell].HasItem() || board[cell].Item.IsLocked()); i++) cell = any();
    switch (random.Range(0, 10)) {
        case 0: return moves.OpenChest(cell);
        case 1: return moves.UnlockBox(cell, now);
        case 2: return moves.AdvanceTimers(now);
        case 3: return moves.Drop(cell, any());
        case 4:
        case 5: return moves.Activate(cell, now);
        default: break;
    }
    for (const BoardCell& to : board) {
        if (moves.WouldMerge(cell, to.Index)) return moves.Drop(cell, to.Index);
    }
    return moves.Activate(any(), now);
}

}  // namespace Game::MergeGames
