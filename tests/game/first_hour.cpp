// How the real content plays: quick hands merge what they see, tap when there is nothing to merge, and sell when it gets
// narrow. PONDRA_TELL=1 prints how each game went.
#include "game/merge_board/rules/hint_pairs.h"
#include "tests/game/real_game.h"

using namespace Game::MergeGames;

namespace {

constexpr int64_t start = 1'700'000'000;

struct Diary {
    std::vector<double> merges, openings, news;  // when; news are items never seen before, and cells that opened
    std::set<std::string> seen;                  // items
    double firstSale = 1e9;
    int mostItems = 0;

    static int Until(const std::vector<double>& times, double until) {
        return static_cast<int>(std::ranges::upper_bound(times, until) - times.begin());
    }
    double LongestWaitForNews(double until) const {
        double longest = 0, last = 0;
        for (const double time : news) {
            if (time > until) break;
            longest = std::max(longest, time - last), last = time;
        }
        return std::max(longest, until - last);
    }
};

class Player {
  public:
    explicit Player(const std::shared_ptr<const MergeGameSettings>& content) : board_(content) {
        REQUIRE(board_.FillFromConfig());
        for (const BoardCell& cell : board_) diary_.seen.insert(cell.Item.Key);
    }
    const Diary& Play(double seconds) {
        while (time_ < seconds) {
            Note(moves_.PassTime(Now()));
            if (!Merge() && !UseBooster() && !Tap() && !Sell()) time_ += 5;
        }
        return diary_;
    }
    const Board& Sees() const { return board_; }

  private:
    int64_t Now() const { return start + static_cast<int64_t>(time_); }
    void Do(double seconds, const std::function<BoardEvents()>& move) {
        time_ += seconds;
        Note(move());
    }

    bool Merge() {
        const auto pairs = FindPairsForHint(board_);
        if (pairs.empty()) return false;
        Do(1.5, [&] { return moves_.Drop(pairs[0].Cell2, pairs[0].Cell1); });
        return true;
    }
    bool UseBooster() {
        for (const BoardCell& cell : board_) {
            const ChainInfo* chain = board_.Settings().ChainsInfo.Find(cell.Item.Type).get();
            if (!chain || !chain->IsBooster) continue;
            for (const BoardCell& other : board_) {
                if (other.Item.Level < 5 || !moves_.WouldMerge(cell.Index, other.Index)) continue;
                Do(3, [&] { return moves_.Drop(cell.Index, other.Index); });
                return true;
            }
        }
        return false;
    }
    bool Tap() {
        std::vector<std::pair<int, int>> ready;  // how likely it gives what can be merged at once, and the cell
        for (const BoardCell& cell : board_) {
            const BoardItemState& item = cell.Item;
            const ChainItemSettings* gives = item.IsLocked() ? nullptr : item.Settings.get();
            if (!gives || (!gives->Emitter && !gives->Box && !gives->Currency)) continue;
            if (item.BoxClosed()) return Do(2, [&] { return moves_.OpenChest(cell.Index); }), true;
            if (item.BoxLocked()) Note(moves_.UnlockBox(cell.Index, Now()));
            const bool rests = item.EmitterLocked() || item.BoxLocked() || item.BoxTimerShown();
            if (!rests) ready.emplace_back(ChanceToMerge(item), cell.Index);
        }
        if (ready.empty() || !board_.HasFreeCells(3)) return false;
        const bool isNarrow = !board_.HasFreeCells(6);
        const auto chosen = isNarrow ? std::ranges::max_element(ready)
                                     : ready.begin() + TheOutside().random.Range(0, static_cast<int>(ready.size()));
        Do(0.7, [&] { return moves_.Activate(chosen->second, Now()); });
        return true;
    }
    int ChanceToMerge(const BoardItemState& item) const {
        int chance = 0;
        if (item.EmitterType() == EmitterType::None) return chance;
        for (const BoardItemCount& drop : item.Settings->Emitter->DropList) {
            if (!board_.FindItems(drop.Key, false, 1).empty()) chance += drop.Count;
        }
        return chance;
    }
    bool Sell() {
        const auto dearest = std::ranges::max_element(board_, {}, [](const BoardCell& c) { return c.Item.SellCost(); });
        if (dearest->Item.SellCost() == 0 || board_.HasFreeCells(6)) return false;
        diary_.firstSale = std::min(diary_.firstSale, time_);
        Do(2, [&] { return moves_.Sell(dearest->Index); });
        return true;
    }

    void Note(const BoardEvents& events) {
        for (const BoardEvent& event : events) {
            const bool opened = event.what == BoardEvent::What::BlockerOpened;
            if (opened) diary_.openings.push_back(time_);
            if (event.what == BoardEvent::What::Merged) diary_.merges.push_back(time_);
            const bool isNew = board_[event.cell].HasItem() && diary_.seen.insert(board_[event.cell].Item.Key).second;
            if (opened || isNew) diary_.news.push_back(time_);
        }
        diary_.mostItems = std::max(diary_.mostItems, board_.CellsCount() - board_.GetFreeCellsCount());
    }

    struct : IBoardStorage {
        void Store(const Board&, const BoardChange&) override {}
    } nowhere_;
    Board board_;
    NoStory story_;
    BoardMoves moves_{board_, nowhere_, story_};
    Diary diary_;
    double time_ = 0;
};

std::string Told(const Diary& diary) {
    std::string text;
    for (const int minute : {1, 2, 5, 10, 20, 30, 45, 60}) {
        const double time = minute * 60.0;
        text += fmt::format("{}': {} merges, {} cells, {} news; ", minute, Diary::Until(diary.merges, time),
                            Diary::Until(diary.openings, time), Diary::Until(diary.news, time));
    }
    return text + fmt::format("longest wait for news in 5' {:.0f}s, in 20' {:.0f}s; first sale after {:.0f}'",
                              diary.LongestWaitForNews(300), diary.LongestWaitForNews(1200), diary.firstSale / 60);
}

}  // namespace

TEST_CASE_FIXTURE(RealGame, "a new player's first hour is lively") {
    for (int seed = 1; seed <= 5; seed++) {
        TheOutside().random.Seed(seed);
        Player player(resources.Settings());
        const Diary& diary = player.Play(3600);
        const std::string told = fmt::format("seed {}: {}", seed, Told(diary));
        INFO(told);
        if (std::getenv("PONDRA_TELL")) fmt::print("{}\n", told);
        CHECK(diary.merges[0] < 2);
        CHECK(Diary::Until(diary.openings, 60) >= 5);
        CHECK(Diary::Until(diary.news, 300) >= 20);
        CHECK(diary.LongestWaitForNews(300) < 150);
        CHECK(diary.firstSale > 3600);
    }
}

TEST_CASE_FIXTURE(RealGame, "what the first two emitters give can be grown to its last, and the board never ends") {
    TheOutside().random.Seed(1);
    Player player(resources.Settings());
    const Diary& diary = player.Play(5 * 3600);
    for (const char* chain : {"aa", "ab"}) {  // the others come with the story
        for (int level = 1; level <= resources.Settings()->ChainsInfo.Find(chain)->Count; level++) {
            const std::string item = DataMapper::ToKey(chain, level);
            CHECK_MESSAGE(diary.seen.contains(item), item);
        }
    }
    CHECK(diary.merges.back() > 5 * 3600 - 60);
}
