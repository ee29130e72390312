#include "framework/singleton.h"

#include "framework/ordered_map.h"

namespace braxel {
namespace {

using Registry = OrderedMap<IVuvuSingleton*, VuvuSingetonLifeType>;

// Never destroyed: singletons may be used until the very end of the process.
Registry& Singletons() {
    static auto* singletons = new Registry();
    return *singletons;
}

void EndAll(VuvuSingetonLifeType ended) {
    for (IVuvuSingleton* singleton : Singletons().Keys()) {
        const auto* life = Singletons().Find(singleton);
        if (life && *life == ended) singleton->DestroyInstance();
    }
}

}  // namespace

void VuvuSingletonMgr::StartBattle() {
    EndAll(VuvuSingetonLifeType::OutBattle);
}

void VuvuSingletonMgr::EndBattle() {
    EndAll(VuvuSingetonLifeType::InBattle);
}

void VuvuSingletonMgr::RegisterSingleton(IVuvuSingleton* singleton, VuvuSingetonLifeType life) {
    Singletons().Add(singleton, life);
}

void VuvuSingletonMgr::UnregisterSingleton(IVuvuSingleton* singleton) {
    Singletons().Remove(singleton);
}

}  // namespace braxel
