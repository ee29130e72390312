#pragma once

// Returns the skill of a player who scores this share of the points against one of the other skill.
double FindSkill(double opponent, double share);
