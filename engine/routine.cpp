#include "engine/routine.h"
#include "engine/routines.h"
#include "engine/world.h"

// A frame is destroyed only while it is suspended; a routine that stops itself is marked and goes on to its next wait.
struct RoutineState {
	std::coroutine_handle<Routine::promise_type> frame;
	std::function<bool(float)> isOver;
	long waitsSince = 0;
	bool isResuming = false, isStopped = false, isDone = false;

	void Resume() {
		isResuming = true;
		frame.resume();
		isResuming = false;
		if (frame.done() || isStopped) End();
	}
	void End() {
		isDone = true;
		isOver = nullptr;
		if (frame) std::exchange(frame, nullptr).destroy();
	}
};

Routine::promise_type::promise_type() : state(std::make_shared<RoutineState>()) {}
Routine::~Routine() {
	if (m_frame) m_frame.destroy(); // never started
}

void RoutineHandle::Stop() {
	if (!m_state || m_state->isDone) return;
	m_state->isStopped = true;
	auto state = m_state; // destroying the frame may destroy this handle
	if (!state->isResuming) state->End();
}

bool RoutineHandle::IsRunning() const { return m_state && !m_state->isDone && !m_state->isStopped; }

void Wait::await_suspend(std::coroutine_handle<Routine::promise_type> frame) {
	auto& state = *frame.promise().state;
	state.isOver = std::move(isOver);
	state.waitsSince = World::Current().steps;
}

static Routine Only(Wait wait) { co_await wait; }
Wait::operator Routine() && { return Only(std::move(*this)); }

Wait NextStep() {
	return {[](float) { return true; }};
}
Wait Seconds(float seconds) {
	return {[left = double(seconds)](float dt) mutable { return (left -= dt) <= 0.0001f; }};
}
Wait Until(std::function<bool()> condition) {
	return {[condition = std::move(condition)](float) { return condition(); }};
}
Wait Finished(RoutineHandle other) {
	return {[other](float) { return !other.IsRunning(); }};
}

RoutineHandle Routines::Start(Routine routine) {
	auto state = routine.m_state;
	state->frame = std::exchange(routine.m_frame, nullptr);
	state->Resume();
	if (!state->isDone) m_running.push_back(state);
	return RoutineHandle(state);
}

void Routines::Step(float dt) {
	long now = World::Current().steps;
	for (size_t i = 0, count = m_running.size(); i < count; i++) {
		auto state = m_running[i];
		if (state->isDone || state->waitsSince == now) continue;
		auto isOver = std::move(state->isOver); // a condition may stop the routine that it belongs to
		bool over = isOver(dt);
		if (state->isDone) continue;
		if (over) state->Resume();
		else state->isOver = std::move(isOver);
	}
	std::erase_if(m_running, [](auto& state) { return state->isDone; });
}

Routines::~Routines() {
	for (auto& state : m_running) state->End();
}

RoutineHandle Component::Start(Routine routine) {
	if (!m_object || !m_object->m_world) return {}; // a template's, or gone
	std::erase_if(m_routines, [](auto& handle) { return !handle.IsRunning(); });
	Ref<Component> self = this;
	RoutineHandle handle = World::Current().routines.Start(std::move(routine));
	if (!self) handle.Stop(); // its first stretch destroyed the component
	else if (handle.IsRunning()) m_routines.push_back(handle);
	return handle;
}

void Component::Restart(RoutineHandle& running, Routine next) {
	running.Stop();
	running = Start(std::move(next));
}

void Component::StopRoutines() {
	for (auto& handle : std::exchange(m_routines, {})) handle.Stop();
}
