#pragma once

namespace Kestrane::Fablion {

class FblCharacter;

// Running on the spot: head, hair, body and legs bob in small loops, empty arms swing, and the face pants.
class FblCharacterRun {
public:
	explicit FblCharacterRun(FblCharacter& character);
	void StartRunning(bool isLeftHold, bool isRightHold);
	void StopRunning(); // and back to rest within a moment

private:
	FblCharacter& m_character;
};

} // namespace Kestrane::Fablion
