#pragma once

#include "assets/store/VersionManager.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "framework/tests/ScriptTest.h"

namespace halcyon::test {

/// A client with small content of its own, packed as players get it. Scripts also know:
///
///     waitFor(f)   runs frames until f answers true
///     folder       an empty folder
class LoaderTest : public ScriptTest {
protected:
    static void SetUpTestSuite();
    void SetUp() override;
    void TearDown() override;

    const TemporaryFolder m_Folder;
};

}  // namespace halcyon::test
