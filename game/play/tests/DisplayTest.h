#pragma once

#include "game/play/tests/PlayTest.h"

namespace halcyon::test {

/// For snippets that have Displays.lua too. Once their entities are gone, every pool must have its objects
/// back.
class DisplayTest : public PlayTest {};

}  // namespace halcyon::test
