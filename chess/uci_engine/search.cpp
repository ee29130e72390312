#include "chess/uci_engine/search.h"

#include <algorithm>
#include <cmath>

#include "chess/uci_engine/weights.h"

namespace uci_engine {

namespace {

constexpr int infinite = mateScore + 1;
constexpr std::size_t correctionCount = 1 << 14;

// By how much a late move's search is shortened, by depth and number of the move.
const auto reductions = [] {
    std::array<std::array<int, 64>, 64> table{};
    for (int depth = 1; depth < 64; ++depth) {
        for (int count = 1; count < 64; ++count) {
            table[depth][count] = int(0.6 + std::log(depth) * std::log(count) / 2.2);
        }
    }
    return table;
}();

int Reduction(int depth, int count) {
    return reductions[std::min(depth, 63)][std::min(count, 63)];
}

// A stored mate score counts from the position it is stored for, a searched one from the root.
int ScoreToTable(int score, int ply) {
    if (score >= longestMate) return score + ply;
    if (score <= -longestMate) return score - ply;
    return score;
}
int ScoreFromTable(int score, int ply) {
    if (score >= longestMate) return score - ply;
    if (score <= -longestMate) return score + ply;
    return score;
}

bool Decides(TranspositionTable::Bound bound, int score, int alpha, int beta) {
    return bound == TranspositionTable::Exact || (bound == TranspositionTable::AtLeast && score >= beta) ||
           (bound == TranspositionTable::AtMost && score <= alpha);
}

int HistoryBonus(int depth) {
    return std::min(160 * depth - 60, 1700);
}

struct TriedMoves {
    int count = 0;
    std::array<Move, 64> moves;

    void Add(Move move) {
        if (count < int(moves.size())) moves[count++] = move;
    }
    const Move* begin() const { return moves.data(); }
    const Move* end() const { return moves.data() + count; }
};

}  // namespace

void Search::Line::Set(Move first, const Line& rest) {
    moves[0] = first;
    length = std::min(rest.length + 1, maxPly);
    std::copy_n(rest.moves.begin(), length - 1, moves.begin() + 1);
}

Search::Search(const Game& game, const SearchLimits& limits, TranspositionTable& table,
               std::atomic<bool>& stop, std::optional<Handicap> handicap)
    : game_(game),
      limits_(limits),
      table_(table),
      stop_(stop),
      handicap_(handicap),
      keys_(game.earlierKeys),
      corrections_(2 * correctionCount) {
    keys_.push_back(game.position.Key());
    MovePicker picker(game.position, *history_, MovePicker::Hints{});
    while (const Move move = picker.Next()) {
        if (!limits.moves ||
            std::find(limits.moves->begin(), limits.moves->end(), move) != limits.moves->end()) {
            rootMoves_.push_back({move, 0, {move}});
        }
    }
}

Search::Result Search::Run(const std::function<void(const Result&)>& report) {
    if (rootMoves_.empty()) return {};
    for (int depth = 1; depth <= std::min(limits_.depth, maxPly - 1); ++depth) {
        deepestPly_ = 0;
        if (!SearchToDepth(depth)) break;
        finishedDepth_ = depth;
        if (report) report(BestResult(depth));
        if (!limits_.infinite && IsCertain(depth)) break;
    }
    return BestResult(finishedDepth_);
}

Search::Result Search::BestResult(int depth) const {
    return {depth, deepestPly_, rootMoves_[0].score, rootMoves_[0].line};
}

bool Search::IsCertain(int depth) const {
    if (rootMoves_.size() == 1) return depth >= 8;
    const int mateDistance = mateScore - std::abs(rootMoves_[0].score);
    return mateDistance < maxPly && depth >= 2 * mateDistance + 2;
}

bool Search::SearchToDepth(int depth) {
    int window = 14;
    int alpha = -infinite;
    int beta = infinite;
    const int expected = rootMoves_[0].score;
    if (depth >= 5 && std::abs(expected) < longestMate) {
        alpha = expected - window;
        beta = expected + window;
    }
    while (true) {
        const int score = SearchRoot(alpha, beta, depth);
        if (stop_) return false;
        if (score > alpha && score < beta) return true;
        window *= 2;
        if (window > 1000) {
            alpha = -infinite;
            beta = infinite;
        } else if (score <= alpha) {
            beta = (alpha + beta) / 2;
            alpha = score - window;
        } else {
            beta = score + window;
        }
    }
}

int Search::SearchRoot(int alpha, int beta, int depth) {
    const Position& position = game_.position;
    const int lowest = alpha;
    int best = -infinite;
    frames_[2].evaluation = position.InCheck() ? -infinite : Evaluate(position);
    for (std::size_t i = 0; i < rootMoves_.size(); ++i) {
        const Move move = rootMoves_[i].move;
        const bool quiet = !position.IsCapture(move) && move.GetKind() != Move::Promotion;
        Position next = position;
        next.MakeMove(move);
        Enter(position, move, 0);
        keys_.push_back(next.Key());
        int score = 0;
        bool open = i == 0;
        if (!open) {
            int reduced = depth - 1;
            if (depth >= 3 && i >= 3 && quiet && !next.InCheck()) reduced -= Reduction(depth, int(i)) - 1;
            score = -SearchNode<false>(next, -alpha - 1, -alpha, std::max(reduced, 1), 1, true);
            if (score > alpha && reduced < depth - 1)
                score = -SearchNode<false>(next, -alpha - 1, -alpha, depth - 1, 1, false);
            open = score > alpha;
        }
        if (open) score = -SearchNode<true>(next, -beta, -alpha, depth - 1, 1, false);
        Leave();
        if (stop_) return 0;
        if (score <= best) continue;
        best = score;
        if (score <= alpha && i > 0) continue;

        RootMove& root = rootMoves_[i];
        root.score = score;
        if (score > lowest) {
            const Line& line = frames_[3].line;
            root.line.assign(1, move);
            root.line.insert(root.line.end(), line.moves.begin(), line.moves.begin() + line.length);
        }
        // The first move is the best one at every moment: the search may be stopped at any.
        std::rotate(rootMoves_.begin(), rootMoves_.begin() + std::ptrdiff_t(i),
                    rootMoves_.begin() + std::ptrdiff_t(i) + 1);
        alpha = std::max(alpha, score);
        if (alpha >= beta) break;
    }
    return best;
}

bool Search::MustStop() {
    const std::uint64_t nodes = Nodes() + 1;
    nodes_.store(nodes, std::memory_order_relaxed);
    if (finishedDepth_ > 0) {
        if (limits_.nodes && nodes >= *limits_.nodes) stop_ = true;
        if (handicap_ && nodes >= handicap_->NodeLimit()) stop_ = true;
    }
    if (limits_.time && nodes % 1024 == 0 && std::chrono::steady_clock::now() - start_ >= *limits_.time)
        stop_ = true;
    return stop_.load(std::memory_order_relaxed);
}

bool Search::IsDraw(const Position& position, int ply) const {
    if (position.QuietPlies() >= 100) {
        MoveList moves;
        if (position.InCheck()) position.GenerateMoves(moves);
        if (!position.InCheck() || moves.Size() > 0) return true;
    }
    if (position.CannotBeWon()) return ply > 0;
    // One repetition is enough: whoever wanted to avoid it would have done so the first time.
    const int plies = std::min(position.QuietPlies(), int(keys_.size()) - 1);
    for (int back = 4; back <= plies; back += 2) {
        if (keys_[keys_.size() - 1 - std::size_t(back)] == position.Key()) return true;
    }
    return false;
}

int Search::Evaluate(const Position& position) {
    int score = evaluator_.Evaluate(position);
    if (handicap_) score += handicap_->Misjudgement(position.Key());
    return std::clamp(score, -longestMate + 1, longestMate - 1);
}

HistoryScore& Search::CorrectionFor(const Position& position) {
    return corrections_[2 * (position.PawnKey() % correctionCount) + position.SideToMove()];
}

void Search::Enter(const Position& position, Move move, int ply) {
    Frame& frame = frames_[std::size_t(ply) + 2];
    frame.move = move;
    frame.moved = position.TypeOn(move.From());
}

MovePicker::Hints Search::HintsFor(Move best, int ply) const {
    const Frame& previous = frames_[std::size_t(ply) + 1];
    const Frame& own = frames_[std::size_t(ply)];
    MovePicker::Hints hints{.best = best, .killers = frames_[std::size_t(ply) + 2].killers};
    if (previous.move) hints.reply = &history_->reply[previous.moved][previous.move.To()];
    if (own.move) hints.followUp = &history_->followUp[own.moved][own.move.To()];
    return hints;
}

int Search::QuietHistory(const Position& position, Move move, int ply) const {
    const MovePicker::Hints hints = HintsFor(Move(), ply);
    const PieceType type = position.TypeOn(move.From());
    int score = history_->quiet[position.SideToMove()][move.From()][move.To()];
    if (hints.reply) score += (*hints.reply)[type][move.To()];
    if (hints.followUp) score += (*hints.followUp)[type][move.To()];
    return score;
}

void Search::AddQuietHistory(const Position& position, Move move, int ply, int bonus) {
    const Frame& previous = frames_[std::size_t(ply) + 1];
    const Frame& own = frames_[std::size_t(ply)];
    const PieceType type = position.TypeOn(move.From());
    history_->quiet[position.SideToMove()][move.From()][move.To()].Add(bonus);
    if (previous.move) history_->reply[previous.moved][previous.move.To()][type][move.To()].Add(bonus);
    if (own.move) history_->followUp[own.moved][own.move.To()][type][move.To()].Add(bonus);
}

void Search::AddCaptureHistory(const Position& position, Move move, int bonus) {
    history_->capture[position.TypeOn(move.From())][move.To()][position.TypeOn(move.To())].Add(bonus);
}

template <bool Pv>
int Search::SearchNode(const Position& position, int alpha, int beta, int depth, int ply, bool expectCut) {
    if (depth <= 0) return SearchCaptures<Pv>(position, alpha, beta, ply);

    Frame& frame = frames_[std::size_t(ply) + 2];
    frame.line.length = 0;
    if (MustStop() || IsDraw(position, ply)) return 0;
    deepestPly_ = std::max(deepestPly_, ply);
    if (ply >= maxPly - 1) return Evaluate(position);

    // No line from here can beat a shorter mate that is already known.
    alpha = std::max(alpha, ply - mateScore);
    beta = std::min(beta, mateScore - ply - 1);
    if (alpha >= beta) return alpha;

    const Move excluded = frame.excluded;
    const bool inCheck = position.InCheck();
    const Color us = position.SideToMove();
    const auto stored = excluded ? TranspositionTable::Entry() : table_.Find(position.Key());
    const bool known = stored.bound != TranspositionTable::NoBound;
    const int storedScore = ScoreFromTable(stored.score, ply);
    // Near the fifty-move limit the same position is no longer worth the same.
    if (!Pv && stored.depth >= depth && position.QuietPlies() < 90 &&
        Decides(stored.bound, storedScore, alpha, beta)) {
        return storedScore;
    }
    const Move storedMove = stored.move;

    frames_[std::size_t(ply) + 3].killers = {};
    int rawEvaluation = 0;
    int evaluation = -infinite;
    if (inCheck) {
        frame.evaluation = -infinite;
    } else if (excluded) {
        evaluation = frame.evaluation;
    } else {
        rawEvaluation = known ? stored.evaluation : Evaluate(position);
        evaluation =
            std::clamp(rawEvaluation + CorrectionFor(position) / 128, -longestMate + 1, longestMate - 1);
        frame.evaluation = evaluation;
        if (Decides(stored.bound, storedScore, evaluation, evaluation)) {
            evaluation = storedScore;
        }
    }
    const int earlier = frames_[std::size_t(ply)].evaluation;
    const bool improving = !inCheck && (earlier == -infinite || frame.evaluation > earlier);

    // Near the root nothing is taken for granted: a short mate may rest on zugzwang.
    if (!Pv && !inCheck && !excluded && ply > 3 && std::abs(beta) < longestMate) {
        if (depth <= 3 && evaluation + 150 + 200 * depth * depth <= alpha) {
            const int score = SearchCaptures<false>(position, alpha, beta, ply);
            if (score <= alpha) return score;
        }
        if (depth <= 8 && evaluation - 75 * (depth - int(improving)) >= beta && evaluation < longestMate) {
            return (evaluation + beta) / 2;
        }
        // When even passing keeps the score above the window, a move surely does. Not in pawn endings, where
        // the duty to move can lose.
        if (depth >= 3 && evaluation >= beta && frame.evaluation + 20 * depth >= beta + 100 &&
            frames_[std::size_t(ply) + 1].move && position.HasPieces(us)) {
            Position next = position;
            next.PassTurn();
            frame.move = Move();
            frame.moved = NoPieceType;
            keys_.push_back(next.Key());
            const int reduced = depth - 3 - depth / 3 - std::min((evaluation - beta) / 200, 3);
            const int score = -SearchNode<false>(next, -beta, -beta + 1, reduced, ply + 1, !expectCut);
            Leave();
            if (stop_) return 0;
            if (score >= beta) return score >= longestMate ? beta : score;
        }
        // A capture that is far above the window at low depth is above it at full depth too.
        const int farAbove = beta + 180;
        if (depth >= 5 && farAbove < longestMate &&
            !(known && stored.depth >= depth - 3 && storedScore < farAbove)) {
            MovePicker picker(position, *history_, storedMove);
            while (const Move move = picker.Next()) {
                if (!position.ExchangeWins(move, farAbove - frame.evaluation)) continue;
                table_.Prefetch(position.KeyAfter(move));
                Position next = position;
                next.MakeMove(move);
                Enter(position, move, ply);
                keys_.push_back(next.Key());
                int score = -SearchCaptures<false>(next, -farAbove, -farAbove + 1, ply + 1);
                if (score >= farAbove)
                    score =
                        -SearchNode<false>(next, -farAbove, -farAbove + 1, depth - 4, ply + 1, !expectCut);
                Leave();
                if (stop_) return 0;
                if (score >= farAbove) {
                    table_.Store(position.Key(),
                                 {move, std::int16_t(ScoreToTable(score, ply)), std::int16_t(rawEvaluation),
                                  std::int8_t(depth - 3), TranspositionTable::AtLeast});
                    return score;
                }
            }
        }
    }

    // Without a move to begin with, a shallower search finds one for the next time.
    if (depth >= 4 && !storedMove && !excluded && (Pv || expectCut)) --depth;

    MovePicker picker(position, *history_, HintsFor(storedMove, ply));
    TriedMoves quiets;
    TriedMoves captures;
    const int lowest = alpha;
    int best = -infinite;
    Move bestMove;
    int count = 0;
    while (const Move move = picker.Next()) {
        if (move == excluded) continue;
        const bool capture = position.IsCapture(move);
        const bool quiet = !capture && move.GetKind() != Move::Promotion;
        ++count;
        if (handicap_ && count > 1 && handicap_->Overlooks(position.Key(), move, capture, ply)) continue;

        const bool mayPrune = best > -longestMate && position.HasPieces(us);
        if (mayPrune && quiet && !inCheck && count > (4 + depth * depth) / (improving ? 1 : 2)) {
            picker.SkipQuiets();
            continue;
        }

        table_.Prefetch(position.KeyAfter(move));
        Position next = position;
        next.MakeMove(move);
        const int history = quiet ? QuietHistory(position, move, ply) : 0;
        int reduction = Reduction(depth, count);
        if (mayPrune && !next.InCheck()) {
            const int left = std::max(depth - 1 - reduction, 0);
            if (quiet) {
                if (!inCheck && left <= 7 && frame.evaluation + 110 + 90 * left <= alpha) continue;
                if (left <= 4 && history < -4500 * depth) continue;
                if (!position.ExchangeWins(move, -25 * left * left)) continue;
            } else if (depth <= 7 && picker.IsLosingCapture() && !position.ExchangeWins(move, -100 * depth)) {
                continue;
            }
        }

        int extension = 0;
        if (move == storedMove && depth >= 7 && stored.depth >= depth - 3 &&
            (stored.bound & TranspositionTable::AtLeast) && std::abs(storedScore) < longestMate) {
            // A move that is far better than all others deserves a closer look.
            const int threshold = storedScore - 2 * depth;
            frame.excluded = move;
            const int score =
                SearchNode<false>(position, threshold - 1, threshold, (depth - 1) / 2, ply, expectCut);
            frame.excluded = Move();
            if (stop_) return 0;
            if (score < threshold) {
                extension = !Pv && score < threshold - 25 ? 2 : 1;
            } else if (threshold >= beta) {
                return threshold;
            } else if (storedScore >= beta) {
                extension = -1;
            }
        } else if (next.InCheck() && !picker.IsLosingCapture() && position.ExchangeWins(move, 0)) {
            extension = 1;
        }
        if (ply > 2 * finishedDepth_ + 10) extension = std::min(extension, 0);

        Enter(position, move, ply);
        keys_.push_back(next.Key());
        const int fullDepth = depth - 1 + extension;
        int score = 0;
        bool open = Pv && count == 1;
        if (!open) {
            int reduced = fullDepth;
            if (depth >= 3 && count > 1 + int(Pv) && (quiet || picker.IsLosingCapture())) {
                reduction +=
                    int(!improving) + 2 * int(expectCut) - int(Pv) - int(next.InCheck()) - history / 9000;
                if (move == frame.killers[0] || move == frame.killers[1]) --reduction;
                reduced = std::clamp(fullDepth - reduction, 1, fullDepth);
            }
            score = -SearchNode<false>(next, -alpha - 1, -alpha, reduced, ply + 1,
                                       reduced < fullDepth || !expectCut);
            if (score > alpha && reduced < fullDepth)
                score = -SearchNode<false>(next, -alpha - 1, -alpha, fullDepth, ply + 1, !expectCut);
            open = Pv && score > alpha;
        }
        if (open) score = -SearchNode<true>(next, -beta, -alpha, fullDepth, ply + 1, false);
        Leave();
        if (stop_) return 0;

        if (score > best) {
            best = score;
            if (score > alpha) {
                bestMove = move;
                alpha = score;
                if (Pv) frame.line.Set(move, frames_[std::size_t(ply) + 3].line);
                if (score >= beta) break;
            }
        }
        if (quiet) {
            quiets.Add(move);
        } else {
            captures.Add(move);
        }
    }

    if (count == 0) {
        if (excluded) return alpha;
        return inCheck ? ply - mateScore : 0;
    }
    // Every move was overlooked.
    if (best == -infinite) best = std::max(lowest, evaluation);

    if (best >= beta && bestMove) {
        const int bonus = HistoryBonus(depth);
        if (!position.IsCapture(bestMove) && bestMove.GetKind() != Move::Promotion) {
            if (frame.killers[0] != bestMove) frame.killers = {bestMove, frame.killers[0]};
            AddQuietHistory(position, bestMove, ply, bonus);
            for (const Move move : quiets) AddQuietHistory(position, move, ply, -bonus);
        } else {
            AddCaptureHistory(position, bestMove, bonus);
        }
        for (const Move move : captures) AddCaptureHistory(position, move, -bonus);
    }
    if (excluded) return best;

    const auto bound = best >= beta          ? TranspositionTable::AtLeast
                       : Pv && best > lowest ? TranspositionTable::Exact
                                             : TranspositionTable::AtMost;
    if (!inCheck && !(bestMove && position.IsCapture(bestMove)) &&
        Decides(bound, best, frame.evaluation, frame.evaluation)) {
        const int error = (best - frame.evaluation) * depth / 8;
        CorrectionFor(position).Add(std::clamp(error, -256, 256) * 8);
    }
    table_.Store(position.Key(), {bestMove, std::int16_t(ScoreToTable(best, ply)),
                                  std::int16_t(rawEvaluation), std::int8_t(depth), bound});
    return best;
}

// Goes on until no capture changes the material any more: only then does the evaluation hold.
template <bool Pv>
int Search::SearchCaptures(const Position& position, int alpha, int beta, int ply) {
    Frame& frame = frames_[std::size_t(ply) + 2];
    frame.line.length = 0;
    if (MustStop() || IsDraw(position, ply)) return 0;
    deepestPly_ = std::max(deepestPly_, ply);
    if (ply >= maxPly - 1) return Evaluate(position);

    const auto stored = table_.Find(position.Key());
    const bool known = stored.bound != TranspositionTable::NoBound;
    const int storedScore = ScoreFromTable(stored.score, ply);
    if (!Pv && Decides(stored.bound, storedScore, alpha, beta)) return storedScore;

    const bool inCheck = position.InCheck();
    int rawEvaluation = 0;
    int best = -infinite;
    const int lowest = alpha;
    if (!inCheck) {
        rawEvaluation = known ? stored.evaluation : Evaluate(position);
        best = std::clamp(rawEvaluation + CorrectionFor(position) / 128, -longestMate + 1, longestMate - 1);
        if (Decides(stored.bound, storedScore, best, best)) best = storedScore;
        if (best >= beta) return best;
        alpha = std::max(alpha, best);
    }
    const int futile = best + 180;

    const Move storedMove = stored.move;
    MovePicker picker = inCheck ? MovePicker(position, *history_, HintsFor(storedMove, ply))
                                : MovePicker(position, *history_, storedMove);
    Move bestMove;
    while (const Move move = picker.Next()) {
        if (!inCheck && move.GetKind() != Move::Promotion) {
            if (handicap_ && handicap_->Overlooks(position.Key(), move, true, ply)) continue;
            if (futile + exchangeValues[position.TypeOn(move.To())] <= alpha &&
                !position.ExchangeWins(move, 1)) {
                best = std::max(best, futile);
                continue;
            }
        }
        // One quiet way out of a check shows that it is no mate.
        if (inCheck && best > -longestMate && !position.IsCapture(move)) continue;
        table_.Prefetch(position.KeyAfter(move));
        Position next = position;
        next.MakeMove(move);
        Enter(position, move, ply);
        keys_.push_back(next.Key());
        const int score = -SearchCaptures<Pv>(next, -beta, -alpha, ply + 1);
        Leave();
        if (stop_) return 0;
        if (score > best) {
            best = score;
            if (score > alpha) {
                alpha = score;
                bestMove = move;
                if (Pv) frame.line.Set(move, frames_[std::size_t(ply) + 3].line);
                if (score >= beta) break;
            }
        }
    }
    if (inCheck && !picker.HasMoves()) return ply - mateScore;
    const auto bound = best >= beta          ? TranspositionTable::AtLeast
                       : Pv && best > lowest ? TranspositionTable::Exact
                                             : TranspositionTable::AtMost;
    table_.Store(position.Key(),
                 {bestMove, std::int16_t(ScoreToTable(best, ply)), std::int16_t(rawEvaluation), 0, bound});
    return best;
}

}  // namespace uci_engine
