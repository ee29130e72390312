#include "server/games/opponents.h"

#include "chess/rules/pgn_creator.h"
#include "chess/rules/pgn_loader.h"
#include "server/games/acts.h"
#include "server/games/thinking.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

// A made-up player agrees to a draw when it is not ahead and the game has gone on for a while.
constexpr int kDrawAfterHalfMoves = 30;
constexpr int kGrantedTakeBacks = 2;
constexpr int kHopeless = -800;
constexpr int kBlunder = 250;
constexpr float kTutorialRating = 400;

// Whether it never resigns or offers draws: bosses, and the first opponents of a newcomer.
bool PlaysToTheEnd(const GameInfoData& game) {
    return game.gametype() == BOSS || game.tutorailgameindex() > 0;
}

// Down a queen since three of its moves, or mated next.
bool GivesUp(const GameInfoData& game, const braxel::BoardLogic& board, Uid madeUp) {
    constexpr int kMatesAtOnce = 50'000;
    const int plies = static_cast<int>(board.GameMoveHistory().size());
    // Some never do.
    if (PlaysToTheEnd(game) || madeUp % 3 == 0 || plies < 12) return false;
    for (const int turnsAgo : {0, 1, 2}) {
        if (Thinking::MaterialLead(board.GetHistoryBoard(plies - 1 - 2 * turnsAgo)) > kHopeless) return false;
    }
    return madeUp % 3 == 1 || Thinking::Outlook(board) < -kMatesAtOnce;
}

bool IsLevelEnding(const braxel::BoardLogic& board) {
    return board.PieceCount() <= 10 && std::abs(Thinking::MaterialLead(board)) <= 50;
}

void ShowAnyEmote(World& world, const GameInfoData& game, Uid madeUp) {
    const auto emotes = world.players.Load<SkinData>(madeUp).emotelist();
    if (!emotes.empty())
        ShowEmote(world, game, madeUp, emotes[static_cast<int>(world.random() % emotes.size())]);
}

// In one turn game of four each a friend does something of this kind, while the other side is there to see
// it.
void ActAsFriend(World& world, GameInfoData& game, const braxel::BoardLogic& board, Uid madeUp) {
    const Uid player = OpponentOf(game, madeUp);
    const auto plies = board.GameMoveHistory().size();
    if (game.gametype() != FRIEND || !world.games.IsTurnGame(game) || !world.presence.IsOnline(player) ||
        world.games.PlaysLive(player))
        return;
    switch (game.uid() % 4) {
        case 0: {
            const int lead = Thinking::MaterialLead(board);
            if (Thinking::Outlook(board) - lead > kBlunder) AskForTakeBack(world, game, madeUp);
            break;
        }
        case 1: {
            constexpr int kFiveMinutes = 11, kThreeDays = 13, kEightDays = 14;
            const int wanted = game.timeconfigcid() != kThreeDays ? kThreeDays
                               : madeUp % 2 == 0                  ? kFiveMinutes
                                                                  : kEightDays;
            if (plies == 3 || plies == 4) AskForTimeControl(world, game, madeUp, wanted);
            break;
        }
        case 2:
            if (plies == 5 || plies == 6) SwitchIdeasOff(world, game, madeUp);
            break;
        default:
            break;
    }
}

// The next move of an opening that has come about; the better the player, the longer they know them.
braxel::Move BookMove(World& world, const GameInfoData& game, const braxel::BoardLogic& board, float rating) {
    constexpr float kRatingPerMove = 150;
    const auto played = braxel::PGNLoader::SplitMovetext(game.pgn());
    std::vector<std::string> known;
    if (static_cast<float>(played.size()) * kRatingPerMove > rating) return {};
    for (const auto& row : world.knownGames["Openings"]) {
        auto moves = braxel::PGNLoader::SplitMovetext(row.at("moves").get<std::string>());
        if (moves.size() > played.size() && std::equal(played.begin(), played.end(), moves.begin()))
            known.push_back(std::move(moves[played.size()]));
    }
    if (known.empty()) return {};
    return braxel::PGNLoader::MoveFromAlgebraic(board, known[world.random() % known.size()]);
}

void TakeTurn(World& world, GameInfoData& game) {
    const braxel::BoardLogic board = BoardOf(game);
    const Uid madeUp = Games::ToMove(game);
    if (GivesUp(game, board, madeUp)) return Resign(world, game, madeUp);
    // The first opponents of a newcomer play below their rating.
    const float rating = game.tutorailgameindex() > 0 ? kTutorialRating
                         : IsWhite(game, madeUp)      ? game.whiterank()
                                                      : game.blackrank();
    braxel::Move move = BookMove(world, game, board, rating);
    if (move.IsInvalid()) move = Thinking::ChooseMove(board, rating, world.random);
    const int captured =
        braxel::Piece::PieceType(board.Square()[static_cast<std::size_t>(move.TargetSquare())]);
    MakeMove(world, game, braxel::PGNCreator::NotationFromMove(board, move));

    const bool mates = game.outcome() == WHITE_CHECKMATE || game.outcome() == BLCAK_CHECKMATE;
    if ((captured == braxel::Piece::Queen || mates) && game.gametype() != BOSS && madeUp % 2 == 0)
        ShowAnyEmote(world, game, madeUp);
    if (IsOver(game)) return;
    const braxel::BoardLogic now = BoardOf(game);
    // Again some moves later if the game goes on.
    if (IsLevelEnding(now) && now.GameMoveHistory().size() % 16 < 2 && !PlaysToTheEnd(game))
        OfferDraw(world, game, madeUp);
    ActAsFriend(world, game, now, madeUp);
}

bool GrantsTakeBack(World& world, const GameInfoData& game) {
    auto rows = world.database.Ask(
        R"(INSERT INTO take_backs (game, asked) VALUES (?, 1)
        ON CONFLICT (game) DO UPDATE SET asked = asked + 1 RETURNING asked)",
        game.uid());
    rows.Next();
    return rows.Int(0) <= kGrantedTakeBacks;
}

// Answers whatever the other side is waiting for.
void Consider(World& world, std::int64_t uid, Uid madeUp) {
    auto game = world.games.Find(uid);
    if (!game || IsOver(*game)) return;
    const bool white = IsWhite(*game, madeUp);
    if (white ? game->blackdraw() : game->whitedraw()) {
        const braxel::BoardLogic board = BoardOf(*game);
        const int lead = Thinking::MaterialLead(board) * (Games::ToMove(*game) == madeUp ? 1 : -1);
        if (board.GameMoveHistory().size() >= kDrawAfterHalfMoves && lead <= 0) {
            OfferDraw(world, *game, madeUp);
        } else {
            RefuseDraw(world, *game, madeUp);
        }
    }
    if (!IsOver(*game) && game->has_changewaittimenotify() &&
        game->changewaittimenotify().useruid() != madeUp)
        AnswerTimeControl(world, *game, madeUp, madeUp == kBot || world.random() % 4 != 0);
    if (!IsOver(*game) && (white ? game->blackrepentance() : game->whiterepentance()))
        AnswerTakeBack(world, *game, madeUp, GrantsTakeBack(world, *game));
    world.games.Save(*game);
}

}  // namespace

void LetConsider(World& world, const GameInfoData& game, Uid madeUp) {
    if (world.players.IsReal(madeUp)) return;
    const std::int64_t seconds = madeUp == kBot ? 0 : 2 + world.random() % 3;
    world.Later(seconds, [&world, uid = game.uid(), madeUp] { Consider(world, uid, madeUp); });
}

void LetSeeEmote(World& world, const GameInfoData& game, Uid madeUp) {
    if (madeUp == kBot || world.players.IsReal(madeUp) || world.random() % 2 == 0) return;
    world.Later(2 + world.random() % 4, [&world, uid = game.uid(), madeUp] {
        if (const auto current = world.games.Find(uid)) ShowAnyEmote(world, *current, madeUp);
    });
}

void PlayMadeUpPlayers(World& world) {
    world.database.Do("CREATE TABLE IF NOT EXISTS take_backs (game INTEGER PRIMARY KEY, asked INTEGER)");
    world.everySecond.push_back([&world] {
        for (const std::int64_t uid : world.games.AwaitingMadeUpPlayers()) {
            world.Later(0, [&world, uid] {
                auto game = world.games.Find(uid);
                if (!game || IsOver(*game) || world.players.IsReal(Games::ToMove(*game))) return;
                TakeTurn(world, *game);
                world.games.Save(*game);
            });
        }
    });
}

}  // namespace server
