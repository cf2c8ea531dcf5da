/*
 * Provides a fixture for tests with texts, which clears the loaded language before and after each
 * test so that none sees the texts of another.
 */
#include "config/tests/OpenTables.h"
#include "ui/localization/LangFacade.h"
#include "ui/tests/WindowTest.h"

namespace halcyon::test {

/// With a few texts in two languages.
class DialogTest : public WindowTest {
protected:
    void SetUp() override {
        WindowTest::SetUp();
        LangFacade::ClearLang();
        LangFacade::SetLanguageSuffix(1);
    }
    void TearDown() override {
        WindowTest::TearDown();
        LangFacade::ClearLang();
    }

private:
    // Opened when the fixture is constructed, thus before SetUp. The second table lacks most keys
    // of the first, such as cs_common_lv.
    OpenTables m_Tables{{{"langs_cn",
                          "key\tvalue\nstring\tstring\nuiItemBase034\t好\nuiItemBase035\t不\n"
                          "ui_Carrousel_005\t注意\nConfirmTips001\t确认\nuiQualityStatPoints014\t提示\n"
                          "greet\t你好 {0}\ncs_common_lv\t{0}级\n"},
                         {"langs_en", "key\tvalue\nstring\tstring\ngreet\tHello {0}\n"}}};
};
HALCYON_LUA_FIXTURE(DialogTest);

}  // namespace halcyon::test
