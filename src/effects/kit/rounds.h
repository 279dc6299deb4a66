// Takes the targets in turn, in another order in each round.
#pragma once

#include <utility>
#include <vector>

#include "effects/kit/chance.h"
#include "state/battle_rows.h"

class ShuffledRounds {
public:
    explicit ShuffledRounds(RowMask targets) {
        for (int row : RowsOf{targets}) rows_.push_back(row);
    }

    // NO_ACTOR without targets.
    int next() {
        if (rows_.empty()) return NO_ACTOR;
        const int count = int(rows_.size());
        std::swap(rows_[turn_], rows_[rand_from(turn_, count - turn_)]);
        return rows_[std::exchange(turn_, (turn_ + 1) % count)];
    }

private:
    std::vector<int> rows_;
    int turn_ = 0;
};
