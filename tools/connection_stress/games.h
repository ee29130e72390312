#pragma once

// Two clients play this many games while lines break and programs are killed. Both screens, both records and
// the server have to tell the same, within `longestLag` seconds once nothing is in a client's way.
void PlayGamesInTrouble(int games, double longestLag);
