#pragma once

#include <string>

namespace braxel {

// The rows of the tables in "JsonData/data.json". Unused columns are left out.

struct LevelEXP {
    int cid, level, need_exp;
    // Only used for the level-up train, where the level is one lower than in the file.
    int Item_1, item_1_quantity, Item_2, Item_2_quantity;
};

struct BossBots {
    int cid;  // the boss tier
    std::string name;
    int head, level;
    float now_elo;
};

struct PieceSkin {
    int cid, skin_id;
    std::string name, color;  // "W" or "B"
    int unlock, unlock_phase;
    float offestX, offestY, pawnOffestY, scale;
    std::string path, shadowPath, collectPaper;
};

struct HandsSkin {
    int cid, skin_id;
    std::string name;
    int unlock, unlock_phase;
    std::string path;
};

struct EmoteSkin {
    int cid, skin_id;
    std::string name;
    int unlock;
    std::string path;
};

struct PackageConfig {
    int cid;
    std::string name;
    int dellver_time, chips_min, chips_max, gold_min, gold_max, diamonds_min, diamonds_max;
    std::string image;
};

struct Items {
    std::string cid, name;
};

struct AchievementsCup {
    int cid;
    std::string describe;
};

struct RandomName {
    int cid;
    std::string name;
};

struct ELORank {
    int cid;
    std::string game_type;  // "Fast" or "Slow"
    int rank, min_elo;
};

struct LiveTimeChance {
    int cid;  // a game's TimeConfigCid
    std::string mode;
    int time, chance, ai_cal_time, ai_delay_time, ai_endgame;
};

struct TimeFixEloRange {
    int cid, rank;
    std::string game_type;  // "Fast" or "Slow"
    int start_range, time_interval, range_increase, time_max, ai_difficulty, ai_error_rate, ai_depth_limit;
};

struct Countrys {
    int cid;
    std::string name, longName;  // the code that players' data contains, and the full name
};

struct InviteReward {
    int cid, times, item_id, amount;
};

struct LevelRewards {
    int cid, level;
    int Item_1_id, Item_1_quantity, Item_2_id, Item_2_quantity, Item_3_id, Item_3_quantity;
};

struct Puzzle {
    int cid, tier, stage;
    std::string puzzle_id;
    int win_min;
};

struct BuddyBot {
    int cid;
    std::string difficulty;
    int elo, error_rate, depth_limit, ai_cal_time;
};

struct General {
    int cid, value;
    std::string remarks;
};

struct Quest {
    int cid;
    std::string type, condition;  // the task, and how to do it
    int amount;
    std::string text;
};

struct Lesson {
    int cid;
    std::string chapter;
    int section, lesson;
    std::string lesson_title, lesson_description, path;
};

}  // namespace braxel
