#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"

namespace engine {

class Object;
class Rect;

// Where an object stands, relative to its parent. Rotation is in degrees about x, y and z: a turn about x or
// y shows as a squash or a mirror.
class Transform : public Tracked {
public:
    explicit Transform(Object& object) : object_(object) {}

    Object& GetObject() const { return object_; }

    Vec3 LocalPosition() const;
    Vec3 LocalRotation() const { return rotation_; }
    Vec3 LocalScale() const { return scale_; }
    virtual void SetLocalPosition(Vec3 position);
    void SetLocalRotation(Vec3 degrees);
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }

    Vec3 Position() const;
    void SetPosition(Vec3 position);
    Vec3 Rotation() const;
    void SetRotation(Vec3 degrees);
    Vec3 LossyScale() const;

    // Reading places and sizes settles pending layout first.
    const Mat4& LocalToWorld() const;
    Vec3 ToWorld(Vec3 local) const;
    Vec3 ToLocal(Vec3 world) const;

    // Rises when LocalToWorld or a rectangle's size may have changed since they were last read; lets pictures
    // keep what they computed.
    unsigned Version() const { return version_; }

protected:
    void MarkMoved();
    // Brings everything computed up to date, ancestors first.
    void Refresh() const;
    // Computes what depends on the parent before the matrix does.
    virtual void Place() const {}
    const Transform* Parent() const;
    virtual void TakeOver(const Transform& original);

    mutable Vec3 position_{0, 0, 0};
    Vec3 rotation_{0, 0, 0};
    Vec3 scale_{1, 1, 1};

private:
    friend class Instantiation;
    friend class Object;
    friend class Rect;

    Object& object_;
    mutable Mat4 localToWorld_{1};
    mutable bool dirty_ = true;
    unsigned version_ = 0;
};

}  // namespace engine
