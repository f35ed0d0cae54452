/*
 * Checks the rules that decide what fits where on a board, before a move is carried out or stored:
 * how item keys are read, in which order cells are searched, what dropping one item on another
 * means, and which pairs are hinted. The tests on boards build their own TestContent and a Board
 * from its settings, write items straight into cells and compare the answers. Cells are numbered
 * row by row from 0, so 12 is the middle of a 5 by 5 board. Errors gathers the logged lines where
 * input is meant to be refused.
 */
#include <doctest/doctest.h>

#include "game/merge_board/rules/hint_pairs.h"
#include "game/merge_board/rules/merge_rule.h"
#include "tests/game/merge_board/merge_content.h"
#include "tests/logged.h"

using namespace Game::MergeGames;

TEST_CASE("points keep whole cells") {
    // Division and the conversion from floats both drop the fraction toward zero: -7 / 2 is -3,
    // and (2.9, 4.1) becomes (2, 4).
    CHECK(Game::Point(7, -7) / 2 == Game::Point(3, -3));
    CHECK(-2 * Game::Point(1, 2) == -Game::Point(pond::Vector2(2.9f, 4.1f)));
    CHECK(pond::Vector2(Game::Point(3)) == pond::Vector2(3, 3));
}

TEST_CASE("item keys are letters and a level") {
    struct {
        const char* key;
        const char* type;
        int level;
    } const good[] = {{"a1", "a", 1}, {"AB12", "AB", 12}, {"abcd0", "abcd", 0}, {"a007", "a", 7}};
    std::string type;
    int level = 0;
    for (const auto& c : good) {
        CHECK(DataMapper::TryParseBoardItemKey(c.key, type, level));
        CHECK(type == c.type);
        CHECK(level == c.level);
    }
    Errors errors;
    // A key is one to four letters and then only digits. Ten nines have the right form but don't
    // fit into an int, so that message quotes just the number; eleven digits already fail the
    // form.
    const std::pair<const char*, const char*> bad[] = {
        {"", "itemKey is null or empty"},
        {"abcde1", "format \"abcde1\""},
        {"a", "format \"a\""},
        {"1", "format \"1\""},
        {"a1b", "format \"a1b\""},
        {"a12345678901", "format"},
        {"a9999999999", "\"9999999999\""},
    };
    for (const auto& [key, error] : bad) {
        CHECK_FALSE(DataMapper::TryParseBoardItemKey(key, type, level));
        CHECK_MESSAGE(errors.lines.back().contains(error), errors.lines.back());
    }
    CHECK(errors.lines.size() == std::size(bad));

    TestContent content;
    CHECK(BoardItem::TryCreate("a005", content)->Key == "a005");
    CHECK_FALSE(BoardItem::TryCreate("a6", content));
    CHECK_FALSE(BoardItem::TryCreate("x1", content));
    CHECK(BoardItemCount::Parse("a3= +2 ", content)->ToString() == "a3=2");
    // A count needs a key before the sign and a whole number above 0 after it, with no letters
    // behind.
    for (const char* text : {"a3", "=2", "a3=0", "a3=x", "a3=", "a3=2x"})
        CHECK_FALSE(BoardItemCount::Parse(text, content));
}

TEST_CASE("cells around one are found in squares, clockwise from above") {
    TestContent content(5, 5);
    Board board(content.settings);
    CHECK(board.GetCellsInRadius({2, 2}, 1) == std::vector{7, 8, 13, 18, 17, 16, 11, 6});
    // The outer ring ends with 5, 1, 0 instead of 5, 0, 1, so its last corner comes after the cell
    // beside it.
    CHECK(board.GetCellsInRadius({2, 2}, 2) == std::vector{2, 3, 4, 9, 14, 19, 24, 23, 22, 21, 20, 15, 10, 5, 1, 0});
    CHECK(board.GetCellsInRadius({2, 2}, 0).empty());
    // Here 0 sets no limit, unlike in GetCellsInRadius, where it finds nothing. Both calls return
    // the 24 other cells.
    CHECK(board.GetCellsAround(0, 0).size() == 24);
    CHECK(board.GetCellsAround(0, INT32_MAX).size() == 24);
    CHECK(board.GetCellsInCross(0) == std::vector{1, 5});
    CHECK(board.GetCellsInCross(12) == std::vector{7, 13, 17, 11});
    CHECK(board.GetFreeCellAround(0) == 1);

    for (BoardCell& cell : board) cell.Item = content.Item("a1");
    CHECK(board.GetFreeCellAround(12) == -1);
    CHECK(board.GetFreeRandomCells(1).empty());
    board[16].Item = board[6].Item = {};
    CHECK(board.GetFreeCellAround(12) == 16);
    // An animation makes an empty cell count as taken. Until then 16 wins over 6, as the clockwise
    // search reaches it first.
    board[16].HasAnimation = true;
    CHECK(board.GetFreeCellAround(12) == 6);
    CHECK_FALSE(board.HasFreeCells(2));
    CHECK(board.HasFreeCells(1));
    CHECK_FALSE(board.HasFreeCells(0));
    Errors errors;
    // Too few cells is not a failure: those that exist come back, and the shortage is logged.
    CHECK(board.GetFreeRandomCells(3) == std::vector{6});
    CHECK(errors.lines.at(0).ends_with("Can't find free cells. Founded 1 from 3."));
}

TEST_CASE("items are found in the order of the board, all or none") {
    TestContent content(3, 2);
    Board board(content.settings);
    board[1].Item = board[3].Item = content.Webbed("a1");
    board[2].Item = board[4].Item = board[5].Item = content.Item("a1");
    board[5].HasAnimation = true;
    CHECK(board.GetItemsCount("a1") == 4);
    CHECK(board.GetItemsCount("") == 0);  // an empty cell has no item
    CHECK(board.FindItems("a1", ItemState::Free, 1) == std::vector{2});
    CHECK(board.FindItems("a1", ItemState::InWeb, 2) == std::vector{1, 3});
    // Only 2 and 4 are both free and idle, so three can't be had and the result is empty, not
    // partial. The `true` in the next call lets in the animated cell 5.
    CHECK(board.FindItems("a1", ItemState::Free, 3).empty());
    CHECK(board.FindItems("a1", ItemState::Free, 3, true) == std::vector{2, 4, 5});
    CHECK(board.FindItems("a1", ItemState::Free, 0).empty());
    CHECK(board.FindUnLockedAndLockedItems("a1") == std::vector{2, 1});
    CHECK(board.FindUnLockedAndLockedItems("a2").empty());

    CHECK(board.FindMarkedItem("a1") == -1);
    board[4].Item.TaskMark = true;
    CHECK(board.FindMarkedItem("a1") == 4);
    board[0].Item = board[1].Item = content.Item("p1");
    // Once its timer is set, box 0 no longer counts as locked, so the search goes on to 1.
    board[0].Item.Box.Unlock(5);
    CHECK(board.FindLockedBox() == 1);
}

TEST_CASE("results of dropping one item on another") {
    using enum UseItemsResult;
    TestContent content;
    const char* running = "{\"but\":5}";
    const char* open = "{\"ic\":1}";
    // The results show which check comes first: o1 and s1 both have a single level, yet two open
    // boxes are exchanged while two scissors report the highest level. A joker raises neither an
    // item in a web nor one of a chain that refuses boosters, such as b.
    struct {
        BoardItemState cursor, target;
        UseItemsResult result;
    } const cases[] = {
        {content.Item("a1"), {}, EmptyCell},
        {content.Item("a1"), content.Item("a1"), MergeSameItems},
        {content.Item("a1"), content.Webbed("a1"), MergeSameItems},
        {content.Item("a1"), content.Item("a2"), ExchangeItems},
        {content.Item("a1"), content.Webbed("a2"), CanNotApply},
        {content.Item("a5"), content.Item("a5"), ErrorItemsHasMaxLevels},
        {content.Item("a1"), content.Item("a1", "{\"bt\":1,\"bts\":1}"), ExchangeItems},
        {content.Item("a1", "{\"bt\":1,\"bts\":1}"), content.Webbed("a1"), CanNotApply},
        {content.Item("a1"), BoardItemState::Blocked(std::make_shared<BlockerInfo>(2)), CanNotApply},
        {content.Item("j1"), content.Item("a4"), MergeWithJoker},
        {content.Item("j1"), content.Item("a5"), ErrorItemsHasMaxLevels},
        {content.Item("j1"), content.Webbed("a4"), CanNotApply},
        {content.Item("j1"), content.Item("b1"), ExchangeItems},
        {content.Item("s1"), content.Item("a5"), MergeWithScissors},
        {content.Item("s1"), content.Item("a1"), ErrorScissorsMinLevel},
        {content.Item("s1"), content.Item("s1"), ErrorItemsHasMaxLevels},
        {content.Item("p1"), content.Item("p1"), MergeSameItems},
        {content.Item("p2"), content.Item("p2"), ErrorItemsHasMaxLevels},
        {content.Item("p1"), content.Item("p1", running), ExchangeItems},
        {content.Item("c1"), content.Item("c1"), MergeSameItems},
        {content.Item("c1", open), content.Item("c1"), ExchangeItems},
        {content.Item("o1"), content.Item("o1"), ExchangeItems},
    };
    ItemsUseValidator validator(*content.settings);
    for (const auto& c : cases) {
        BoardCell cell{.Item = c.target};
        CHECK_MESSAGE(validator.Validate(c.cursor, cell) == c.result, c.cursor.Key << " on " << c.target.Key);
        cell.HasAnimation = true;
        CHECK(validator.Validate(c.cursor, cell) == CanNotApply);
    }
}

TEST_CASE("hints show webbed items first, and each item once") {
    TestContent content(5, 5);
    Board board(content.settings);
    const auto pairs = [&] {
        std::string text;
        for (const HintPair& pair : FindPairsForHint(board)) {
            text += fmt::format("{}:{}+{} ", pair.Priority, pair.Cell1, pair.Cell2);
        }
        return text;
    };
    board[3].Item = content.Item("a1");
    CHECK(pairs() == "");
    for (int cell : {4, 6, 9}) board[cell].Item = content.Item("a1");
    board[12].Item = content.Webbed("a1");
    // Each pair is written as its priority and its two cells. The webbed item takes the first free
    // one, 3; then 4 and 6 pair up, and 9 is left over.
    CHECK(pairs() == "0:12+3 1:4+6 ");
    board[13].Item = content.Webbed("a1");
    board[4].Item = board[6].Item = board[9].Item = {};
    // Two webbed items don't make a pair, and the only free one already belongs to 12.
    CHECK(pairs() == "0:12+3 ");

    // None of these can or should be merged.
    const auto alone = pairs();
    BoardItemState wanted = content.Item("b1");
    wanted.TaskMark = true;
    for (const auto& item : {content.Item("a5"), content.Item("a2", "{\"bt\":1}"), content.Item("o1"), wanted}) {
        board[20].Item = board[21].Item = item;
        CHECK_MESSAGE(pairs() == alone, item.Key);
    }
    board[20].Item = board[21].Item = content.Item("b2");
    // Column 0, row 4, 2 by 1 cells, in rows of 5: these are the cells 20 and 21.
    board.Cover(std::make_shared<RectBlocker>(2, 0, 4, 2, 1, 5));
    CHECK(pairs() == alone);
    board.Uncover(board.RectBlockers()[0]);
    const HintPair pair = FindPairsForHint(board).back();
    CHECK(pair.IsValid(board));
    // 20 still holds b2 while 21 now has b3. A pair kept across a change of the board therefore
    // has to pass IsValid before it is used.
    board[21].Item.IncLevel(*content.settings);
    CHECK_FALSE(pair.IsValid(board));
}
