#pragma once

#include "roleplay/ground/surface.h"

namespace Kestrane::Fablion {

// There is room for that one, or what is there may hop off for it. Who rests there already needs no more.
bool TakesOneMore(const FblUnmoveColliderPart& place, const FblObject* next);
// Where it's full, the first one there hops off for the next: a toy off a seat, or whoever sits where `m_makesRoom` is
// set. Nobody else gives up their seat.
void FreeAPlace(const FblUnmoveColliderPart& place, const FblObject& next);
// What stood where the next thing was put out hops aside, wherever on the machine it stood.
void MakeRoomFor(FblObject& next, FblUnmoveColliderPart& place);
// Who or what would hide the face of who sits down hops aside; so does whose face they would hide, and what was left on
// the seat, behind them. What they hold before a neighbour's face, or where nobody sees it, goes into the other hand.
void ClearSeat(FblObject& seat, const FblObject& sitter);
// The same for what riders hold, when their vehicle has turned round; on the way nobody loses anything.
void HoldAside(const FblObject& vehicle);
// Who stands where a vehicle has come to a halt, or was put there while it was away, steps in front of it, and
// aside from its riders' faces.
void StepInFrontOf(FblObject& vehicle);
// What no finger has put there lies beside who or what is there already: it came home from the bin, or out of a nest.
void FindRoomOn(FblObject& thing, FblUnmoveColliderPart& place);
// Two that have come to share a place for one, as in older saves, part.
void PartWhoShare(const FblGameController& game);

// It hops off its place, and comes down beside the next one, or beside a tray that has room for one only.
void GiveWay(FblObject& object, const FblObject& next);

} // namespace Kestrane::Fablion
