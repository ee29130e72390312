#pragma once

namespace braxel {

class TrainService {
public:
    bool Reached(int cid) const;
    bool IsClaimed(int cid) const;
    bool HasAnyCanGet() const;  // a reward waits to be taken
};

}  // namespace braxel
