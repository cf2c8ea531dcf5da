#pragma once

#include <string>

#include "engine/asset/Curve.h"
#include "engine/object/FieldTypes.h"
#include "engine/scene/Transform.h"

namespace halcyon {

class CharacterController;
class RigidBody;

HALCYON_ENUM(AxisValueMethod, Classical, Curve)
HALCYON_ENUM(DirectAction, Rotate, RotateLocal, Translate, TranslateLocal, Scale, Force, RelativeForce,
             Torque, RelativeTorque, Jump)
HALCYON_ENUM(AxisInfluenced, X, Y, Z)

/// Turns how far a control is pushed into a value, and may drive an object with it.
class MobileAxis final : public Counted {
    HALCYON_CLASS(MobileAxis, Counted)
public:
    explicit MobileAxis(std::string name = {}) : name(name), inputAxisName(name) {}

    void InitAxis();
    void UpdateAxis(float input, bool isDragged, bool perFrameTime);
    /// The same for a time of its own.
    void Step(float input, bool isDragged, bool perFrameTime, float seconds);
    void ResetAxis();  ///< unless inertia still carries it
    void Stop() { axisValue = axisSpeedValue = 0; }
    void DoGravity();
    void InitDeadCurve();
    float GetInputAxis(bool raw) const;
    bool HasInertia() const { return isEnertia && inertia > 0; }

    std::string name;
    std::string inputAxisName;  ///< the keys that stand in for the control

    // The response
    bool enable = true, invertedAxis = false;
    AxisValueMethod valueMethod = AxisValueMethod::Classical;
    float deadValue = 0;  ///< cut out of the classical one
    Curve curveValue;     ///< without keys below 0 it counts for both sides
    bool isEnertia = false;
    float inertia = 0;               ///< each update goes this part of the way: larger is slower
    float inertiaThreshold = 0.08f;  ///< below it a released axis stands
    bool isValueOverTime = false;    ///< it grows as long as it is pushed
    float overTimeStep = 1, maxOverTimeValue = 1;
    float speed = 15;
    float axisThreshold = 0.5f;  ///< kept for its owner

    // The result
    float axisValue = 0, axisSpeedValue = 0;

    // What it drives
    Ref<Transform> GetDirectTransform() const { return m_Driven; }
    void SetDirectTransform(Ref<Transform> transform);  ///< with its controller and its body
    Ref<CharacterController> directCharacterController;
    Ref<RigidBody> directRigidBody;
    DirectAction directAction = DirectAction::Rotate;
    AxisInfluenced axisInfluenced = AxisInfluenced::X;
    bool autoLinkTagPlayer = false;
    std::string autoTag = "Player";
    Ref<SceneObject> player;

    bool isAutoStab = false;  ///< at rest it turns the object back to its first angle
    float autoStabThreshold = 0.01f, autoStabSpeed = 10, startAngle = 0;
    bool isClampRotation = false;
    float maxAngle = 90, minAngle = 90;  ///< from minus the one to plus the other

    float gravity = 0;
    float currentGravity = 0;  ///< the upward speed of a jump
    bool isJump = false;
    bool isLockinJump = false;  ///< in the air it goes on as it left the ground
    Vector3 lastMove;

private:
    float Respond(float input) const;
    void ComputeValue(float input, bool isDragged, float time);
    void LinkPlayer();
    void Drive(float seconds);
    void Walk(Vector3 offset, float seconds);
    void Push(void (RigidBody::*add)(Vector3));
    float GetAngle() const;
    void Stabilize(float seconds);
    void LimitAngle();
    Vector3 GetDirection() const;

    Ref<Transform> m_Driven;
};

/// In a template an axis stands inside the control that owns it.
template <>
struct FieldIo<Ptr<MobileAxis>> {
    static void Read(Ptr<MobileAxis>& axis, const DataNode& data, FieldReader& reader) {
        ReadFields(TypeOf<MobileAxis>(), static_cast<Object*>(axis.Get()), data, reader);
    }
    static void Copy(Ptr<MobileAxis>& axis, const Ptr<MobileAxis>& source, FieldCopier& copier) {
        CopyFields(TypeOf<MobileAxis>(), static_cast<Object*>(axis.Get()), static_cast<Object*>(source.Get()),
                   copier);
    }
};

}  // namespace halcyon
