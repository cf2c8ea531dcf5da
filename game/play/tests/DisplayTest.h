#pragma once

#include "game/play/tests/PlayTest.h"

namespace halcyon::test {

/// With what DisplayTest.lua defines. Once the entities are gone, every pool must have its objects back.
class DisplayTest : public PlayTest {
protected:
    void SetUp() override;
    void TearDown() override;
};

}  // namespace halcyon::test
