// The counter takes part in all allocations of a program, so each program has its own.
#include "engine/core/bench/Allocations.cpp"
