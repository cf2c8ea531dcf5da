#pragma once

#include <string>

/// What the client remembers from run to run: a few numbers and texts under names. On the main thread.
namespace halcyon::Settings {

bool Has(const std::string& key);
int GetInt(const std::string& key, int byDefault = 0);
std::string GetText(const std::string& key, const std::string& byDefault = {});

void SetInt(const std::string& key, int value);
void SetText(const std::string& key, const std::string& value);
/// Until then changes are lost with the program. A failure is logged.
void Save();

}  // namespace halcyon::Settings
