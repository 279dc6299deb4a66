// The words that the battle's menu has of its own. All others are the kernel's.
#pragma once

#include <array>
#include <string_view>

struct BattleMenuTexts {
    using Text = std::string_view;
    using Answers = std::array<Text, 2>;

    Text paused, coin_unit;
    Text money_title, money_thrown, money_left, money_owned;
    Text fall_back;
    Answers fall_back_answers;
    Text series_introduction, series_question, series_points, series_announcement, series_result;
    Answers series_answers;
    std::array<Text, 24> handicaps;
};
extern const BattleMenuTexts BMENU_TEXTS;
