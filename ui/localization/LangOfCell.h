#pragma once

#include "config/table/ConfigUtil.h"
#include "ui/localization/LangFacade.h"

namespace halcyon {

/// The text whose language key a cell holds; none for an empty cell.
inline std::string LangOfCell(std::string_view cell) {
    return TableUtil::isEmptyString(cell) ? std::string() : LangFacade::GetLang(cell);
}

}  // namespace halcyon
