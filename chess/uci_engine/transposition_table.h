// The transposition table: search results by position, shared by several threads without locks.
#pragma once

#include <array>
#include <atomic>
#include <memory>

#include "chess/uci_engine/position.h"

namespace uci_engine {

class TranspositionTable {
public:
    // Whether the stored score is exact or a bound.
    enum Bound : std::uint8_t { NoBound, AtMost, AtLeast, Exact };

    struct Entry {
        Move move;
        std::int16_t score = 0;
        std::int16_t evaluation = 0;
        std::int8_t depth = 0;
        Bound bound = NoBound;
    };

    explicit TranspositionTable(std::size_t megabytes);

    void Clear();

    // Returns an entry without a bound if the position isn't stored.
    Entry Find(std::uint64_t key) const {
        for (Slot& slot : BucketOf(key).slots) {
            const std::uint64_t data = Load(slot.data);
            if ((Load(slot.key) ^ data) == key && data != 0) return Unpack(data);
        }
        return {};
    }

    void Store(std::uint64_t key, Entry entry) {
        Slot* replaced = nullptr;
        int lowest = 1000;
        for (Slot& slot : BucketOf(key).slots) {
            const std::uint64_t data = Load(slot.data);
            const Entry old = Unpack(data);
            if ((Load(slot.key) ^ data) == key) {
                if (!entry.move) entry.move = old.move;
                if (entry.bound != Exact && entry.depth + 4 < old.depth) return;
                replaced = &slot;
                break;
            }
            const int worth = data == 0 ? -1000 : old.depth;
            if (worth < lowest) {
                lowest = worth;
                replaced = &slot;
            }
        }
        const std::uint64_t data = Pack(entry);
        // If two threads write at once, the key doesn't match the data, and the slot is never found.
        Save(replaced->key, key ^ data);
        Save(replaced->data, data);
    }

    void Prefetch(std::uint64_t key) const { __builtin_prefetch(&BucketOf(key)); }

private:
    __extension__ using Wide = unsigned __int128;

    struct Slot {
        std::uint64_t key;
        std::uint64_t data;
    };
    struct alignas(64) Bucket {
        std::array<Slot, 4> slots;
    };
    struct Unmap {
        std::size_t size;
        void operator()(Bucket* buckets) const;
    };

    static std::uint64_t Load(std::uint64_t& word) {
        return std::atomic_ref(word).load(std::memory_order_relaxed);
    }
    static void Save(std::uint64_t& word, std::uint64_t value) {
        std::atomic_ref(word).store(value, std::memory_order_relaxed);
    }
    Bucket& BucketOf(std::uint64_t key) const {
        return buckets_[std::size_t((Wide(key) * bucketCount_) >> 64)];
    }

    static std::uint64_t Pack(const Entry& entry) {
        return std::uint64_t(entry.move.Bits()) | std::uint64_t(std::uint16_t(entry.score)) << 16 |
               std::uint64_t(std::uint16_t(entry.evaluation)) << 32 |
               std::uint64_t(std::uint8_t(entry.depth)) << 48 | std::uint64_t(entry.bound) << 56;
    }
    static Entry Unpack(std::uint64_t data) {
        return {Move::FromBits(std::uint16_t(data)), std::int16_t(data >> 16), std::int16_t(data >> 32),
                std::int8_t(data >> 48), Bound(data >> 56)};
    }

    std::size_t bucketCount_;
    std::unique_ptr<Bucket[], Unmap> buckets_;
};

}  // namespace uci_engine
