#include "chess/uci_engine/transposition_table.h"

#include <sys/mman.h>

#include <cstring>
#include <new>

namespace uci_engine {

TranspositionTable::TranspositionTable(std::size_t megabytes)
    : bucketCount_((megabytes << 20) / sizeof(Bucket)), buckets_(nullptr, Unmap{megabytes << 20}) {
    // Not from the heap: mapped pages are zero already. Tests fill the heap with a pattern, which would take
    // longer than their short searches.
    void* memory = mmap(nullptr, megabytes << 20, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::bad_alloc();
    buckets_.reset(static_cast<Bucket*>(memory));
    // Uses huge pages, since nearly every lookup would miss the TLB otherwise.
    madvise(memory, megabytes << 20, MADV_HUGEPAGE);
}

void TranspositionTable::Unmap::operator()(Bucket* buckets) const {
    munmap(buckets, size);
}

void TranspositionTable::Clear() {
    std::memset(static_cast<void*>(buckets_.get()), 0, bucketCount_ * sizeof(Bucket));
}

}  // namespace uci_engine
