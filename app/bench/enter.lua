-- Takes the benchmark of the crowd into the meadow.

local Steps = dofile(Harness.folder .. "/../tests/support/Steps.lua")

Steps.LogIn()
