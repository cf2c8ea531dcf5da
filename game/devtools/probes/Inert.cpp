// Scenes and scripts name these, so they exist; none of them has an effect.

#include "engine/gui/Gui.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/RawImage.h"

namespace halcyon {

class Test final : public Component {
    HALCYON_CLASS(Test, Component)
public:
    static void SendLoginRequest(const std::string& userName, const std::string& password) {}
};

HALCYON_DESCRIBE(Test) {
    type.Method("SendLoginRequest", &Test::SendLoginRequest);
}

class TableTest final : public Component {
    HALCYON_CLASS(TableTest, Component)
protected:
    void OnGui() override {
        // The call that draws the first button also tells whether it was pressed. In a frame where
        // it was, the second button is not drawn, as it stands behind the condition. The result of
        // the second one is dropped.
        if (!Gui::Button("测试Hero表")) Gui::Button("TestAssetLoad");
    }
};

HALCYON_DESCRIBE(TableTest) {}

class EmptyProbe final : public Component {
    HALCYON_CLASS(EmptyProbe, Component)
};

HALCYON_DESCRIBE(EmptyProbe) {}

class RawImageProbe final : public Component {
    HALCYON_CLASS(RawImageProbe, Component)
public:
    Ref<RawImage> rawImage;

protected:
    // This replaces what the scene has set for rawImage, even with null when the object has no
    // RawImage.
    void OnFirstFrame() override { rawImage = GetComponent<RawImage>(); }
};

HALCYON_DESCRIBE(RawImageProbe) {
    type.Setting("rawImage", &RawImageProbe::rawImage);
}

class MonsterTest final : public Component {
    HALCYON_CLASS(MonsterTest, Component)
public:
    float WaringRange = 0, AttackRange = 0;
};

HALCYON_DESCRIBE(MonsterTest) {
    // The quoted names are what scenes refer to. They have to keep their spelling, WaringRange
    // included, even if the fields are renamed.
    type.Setting("WaringRange", &MonsterTest::WaringRange).Setting("AttackRange", &MonsterTest::AttackRange);
}

class RectAreaGizmos final : public Component {
    HALCYON_CLASS(RectAreaGizmos, Component)
public:
    Vector3 offset, range;
};

HALCYON_DESCRIBE(RectAreaGizmos) {
    type.Setting("offset", &RectAreaGizmos::offset).Setting("range", &RectAreaGizmos::range);
}

}  // namespace halcyon
