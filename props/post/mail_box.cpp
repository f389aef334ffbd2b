#include "engine/classes.h"
#include "props/home/garbage.h"
#include "props/post/paper.h"

namespace Kestrane::Fablion {

// Swallows letters, and nothing else.
class FblMailBox : public FblGarbage, public IObjStickIntoPlaceColChecker {
public:
	bool IsValidStickingObj(FblObject& thing) override { return thing.GetFblComponent<FblPaper>(); }
};

COMPONENT(FblMailBox)

} // namespace Kestrane::Fablion
