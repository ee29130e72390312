#include "framework/singleton.h"

#include "framework/ordered_map.h"

namespace braxel {
namespace {

using Registry = OrderedMap<IVuvuSingleton*, VuvuSingetonLifeType>;

// Never destroyed, since singletons may be used until the process ends.
Registry& Singletons() {
    static auto* singletons = new Registry();
    return *singletons;
}

void EndAllThatLive(VuvuSingetonLifeType ended) {
    for (IVuvuSingleton* singleton : Singletons().Keys()) {
        const auto* life = Singletons().Find(singleton);
        if (life && *life == ended) singleton->DestroyInstance();
    }
}

}  // namespace

void VuvuSingletonMgr::StartBattle() {
    EndAllThatLive(VuvuSingetonLifeType::OutBattle);
}

void VuvuSingletonMgr::EndBattle() {
    EndAllThatLive(VuvuSingetonLifeType::InBattle);
}

void VuvuSingletonMgr::EndAll() {
    while (Singletons().Count() > 0) std::prev(Singletons().end())->first->DestroyInstance();
}

void VuvuSingletonMgr::RegisterSingleton(IVuvuSingleton* singleton, VuvuSingetonLifeType life) {
    Singletons().Add(singleton, life);
}

void VuvuSingletonMgr::UnregisterSingleton(IVuvuSingleton* singleton) {
    Singletons().Remove(singleton);
}

}  // namespace braxel
