#pragma once

namespace halcyon::Speaker {

/// Writes that many moments of sound, left and right interleaved. The speaker calls it from its own thread.
using Fill = void (*)(float* values, int moments);

/// Call it in each frame. Answers whether the machine's sound device plays. One that has gone is noticed
/// within a second; one that is missing is looked for again and again, at last once a minute.
bool Keep(Fill fill, int rate);
void Close();

}  // namespace halcyon::Speaker
