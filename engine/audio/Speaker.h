#pragma once

namespace halcyon::Speaker {

/// Writes that many moments of sound, left and right interleaved. The speaker calls it from a thread of its
/// own.
using Fill = void (*)(float* values, int moments);

/// Call it in each frame. Answers whether the machine's sound device plays; one that is missing, or has gone,
/// is looked for once a second.
bool Keep(Fill fill, int rate);
void Close();

}  // namespace halcyon::Speaker
