#pragma once

// What happens to the whole of a sound before it's written. A loop stays one: its end goes on in its beginning.

#include "tools/sounds/samples.h"

// The echo of a small warm room: how much of it is heard, and for how many seconds. What it hears may be one of the
// channels.
void AddRoom(const Samples& dry, Channels& channels, double share, double seconds, bool isLoop);
void Soften(Channels& channels, double highest, double warmth, bool isLoop); // Hz, and 0 to 1
void Brighten(Samples& samples, bool isLoop);                                // only what is dull
void Even(Channels& loop);                                                   // only what is loud, slowly
void Amplify(Channels& channels, double decibels);
void Limit(Channels& channels, double decibels, bool isLoop); // to this peak
