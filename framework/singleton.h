#pragma once

#include "engine/core/ref.h"

namespace braxel {

enum class VuvuSingetonLifeType { InBattle, OutBattle, OverGame };

class IVuvuSingleton : public engine::Tracked {
public:
    // Releases the object; the next use of its class makes a new one.
    virtual void DestroyInstance() = 0;
};

// Knows all living singletons, so that those of one life type can end together.
class VuvuSingletonMgr {
public:
    static void StartBattle();  // ends what lives outside battles only
    static void EndBattle();    // ends what lives in battles only
    static void EndAll();       // each test begins without any

    static void RegisterSingleton(IVuvuSingleton* singleton, VuvuSingetonLifeType life);
    static void UnregisterSingleton(IVuvuSingleton* singleton);
};

// Base of managers and repositories: `class PanelMgr : public VuvuSingleton<PanelMgr>`. The object is made on
// first use of Instance() and lives to the end of the process, where nothing is torn down. Main thread.
template <class T>
class VuvuSingleton : public IVuvuSingleton {
public:
    static T& Instance() {
        if (!instance) CreateInstance();
        return *instance;
    }
    static bool IsInstanceExist() { return instance != nullptr; }
    void DestroyInstance() final;

protected:
    VuvuSingleton() = default;

    // Right after construction; Instance() already answers this object.
    virtual void OnInit() {}
    virtual void OnRelease() {}
    virtual VuvuSingetonLifeType GetSingletonLifeType() const { return VuvuSingetonLifeType::OverGame; }

private:
    static void CreateInstance();

    static inline T* instance = nullptr;
};

template <class T>
void VuvuSingleton<T>::CreateInstance() {
    instance = new T();
    VuvuSingleton& created = *instance;
    created.OnInit();
    VuvuSingletonMgr::RegisterSingleton(&created, created.GetSingletonLifeType());
}

template <class T>
void VuvuSingleton<T>::DestroyInstance() {
    if (instance != this) return;
    OnRelease();
    VuvuSingletonMgr::UnregisterSingleton(this);
    instance = nullptr;
    delete this;
}

}  // namespace braxel
