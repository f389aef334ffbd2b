#pragma once

namespace Kestrane::Fablion {

// What a blinking button sets off.
class IBlinkingTrigger {
public:
	virtual ~IBlinkingTrigger() = default;
	virtual bool GetActiveTrigger() const = 0; // it could start now
	virtual void DoTrigger() = 0;
};

} // namespace Kestrane::Fablion
