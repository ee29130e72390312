#pragma once

// Two clients play this many games while lines break and programs are killed. Both screens, both records and
// the server have to tell the same.
void PlayGamesInTrouble(int games);
