#pragma once

#include <string>

/// What the client remembers from run to run: a few numbers and texts under names. On the main thread.
namespace halcyon::Settings {

bool Has(const std::string& key);
int GetInt(const std::string& key, int byDefault = 0);  ///< also of a text that is a number
std::string GetText(const std::string& key, const std::string& byDefault = {});

void SetInt(const std::string& key, int value);
void SetText(const std::string& key, const std::string& value);
/// Until then changes are lost with the program. False when that fails, which is logged.
bool Save();

}  // namespace halcyon::Settings
