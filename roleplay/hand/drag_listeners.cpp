#include "roleplay/hand/drag_listeners.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

template <class T>
static void Add(FblObject* owner, OrderedMap<Ref<FblObject>, std::vector<Ref<T>>>& map, IComponent& comp) {
	if (auto* listener = dynamic_cast<T*>(&comp)) map[owner].push_back(listener);
}

template <class T>
static std::vector<Ref<T>> ListenersOf(FblObject& object, OrderedMap<Ref<FblObject>, std::vector<Ref<T>>>& map) {
	auto* listeners = map.Find(&object);
	return listeners ? *listeners : std::vector<Ref<T>>();
}

void FblDraggableListenerController::RetainComponent(IComponent& comp) {
	Add(comp.Owner(), m_startDragListeners, comp);
	Add(comp.Owner(), m_endDragListeners, comp);
	Add(comp.Owner(), m_otherStartDragListeners, comp);
}

void FblDraggableListenerController::OnObjectStartDrag(FblObject& draggedObj) {
	for (IStartDragListener* listener : ListenersOf(draggedObj, m_startDragListeners))
		if (listener) listener->OnStartDrag();
	for (auto& [object, listeners] : m_otherStartDragListeners) {
		if (object == &draggedObj) continue;
		for (size_t i = 0; i < listeners.size(); i++)
			if (IOtherStartDragListener* listener = listeners[i]) listener->OnOtherObjectDrag(draggedObj);
	}
}

void FblDraggableListenerController::OnObjectStopDrag(FblObject& draggedObj) {
	for (IEndDragListener* listener : ListenersOf(draggedObj, m_endDragListeners))
		if (listener) listener->OnEndDrag();
}

} // namespace Kestrane::Fablion
