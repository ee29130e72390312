#pragma once

#include "engine/core/ref.h"

namespace braxel {

enum class VuvuSingetonLifeType { InBattle, OutBattle, OverGame };

class IVuvuSingleton : public engine::Tracked {
public:
    // Destroys the object. The next call of Instance() creates a new one.
    virtual void DestroyInstance() = 0;
};

// Keeps track of all singletons, so that those with the same lifetime can be destroyed together.
class VuvuSingletonMgr {
public:
    static void StartBattle();  // destroys those that only exist outside battles
    static void EndBattle();    // destroys those that only exist in battles
    static void EndAll();       // for tests, which start without any

    static void RegisterSingleton(IVuvuSingleton* singleton, VuvuSingetonLifeType life);
    static void UnregisterSingleton(IVuvuSingleton* singleton);
};

// Base of managers and repositories: `class PanelMgr : public VuvuSingleton<PanelMgr>`. The object is created
// by the first call of Instance(), and isn't destroyed at the end of the process. Only for the main thread.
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

    // Called right after construction. Instance() already returns this object.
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
