#pragma once

#include "engine/ordered.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

class IUserGestureListener {
public:
	virtual ~IUserGestureListener() = default;
};
class IStartDragListener : public virtual IUserGestureListener {
public:
	virtual void OnStartDrag() = 0; // of the listener's own object
};
class IEndDragListener : public virtual IUserGestureListener {
public:
	virtual void OnEndDrag() = 0;
};
class IOtherStartDragListener : public virtual IUserGestureListener {
public:
	virtual void OnOtherObjectDrag(FblObject& draggedObj) = 0;
};

// Tells components when their own object, or another one, is picked up or put down.
class FblDraggableListenerController : public IComponentController {
public:
	void RetainComponent(IComponent& comp) override;
	void OnObjectStartDrag(FblObject& draggedObj);
	void OnObjectStopDrag(FblObject& draggedObj);

private:
	OrderedMap<Ref<FblObject>, std::vector<Ref<IStartDragListener>>> m_startDragListeners;
	OrderedMap<Ref<FblObject>, std::vector<Ref<IEndDragListener>>> m_endDragListeners;
	OrderedMap<Ref<FblObject>, std::vector<Ref<IOtherStartDragListener>>> m_otherStartDragListeners;
};

} // namespace Kestrane::Fablion
