#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"

namespace engine {

class Object;
class Rect;

// The position, rotation and scale of an object, relative to its parent. Rotation is in degrees about x, y
// and z. Since the view is flat, a rotation about x or y looks like a squash or a mirror image.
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

    // Reading positions and sizes completes pending layout first.
    const Mat4& LocalToWorld() const;
    Vec3 ToWorld(Vec3 local) const;
    Vec3 ToLocal(Vec3 world) const;

    // Increases when LocalToWorld or the size of a rectangle may have changed since they were last read.
    // Graphics use it to keep what they have computed.
    unsigned Version() const { return version_; }

protected:
    void MarkMoved();
    // Updates all computed values, those of the ancestors first.
    void Refresh() const;
    // Computes the values that depend on the parent, before the matrix is computed.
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
