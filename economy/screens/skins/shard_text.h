#pragma once

#include <string>

namespace braxel {

// Returns text such as "35 / 40" for the shards of a phase, including the shards that an offer would add to
// it. It is rich text: the number is pink if it exceeds what the last phase needs.
std::string ShardText(int skinId, int phase, int offered = 0);

}  // namespace braxel
