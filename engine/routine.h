#pragma once

// "Wait, then ...": a routine is a coroutine that its component starts and owns.
//
//	Routine CloseSoon() {
//		co_await Seconds(2);
//		SetOpen(false);
//	}
//	...
//	Start(CloseSoon());

#include <coroutine>
#include <functional>
#include <memory>
#include <utility>

struct RoutineState; // one running routine

class RoutineHandle {
public:
	RoutineHandle() = default;
	explicit RoutineHandle(std::shared_ptr<RoutineState> state) : m_state(std::move(state)) {}
	void Stop(); // a routine may stop itself: it goes on to its next wait and ends there
	bool IsRunning() const;

private:
	friend class Routines;
	std::shared_ptr<RoutineState> m_state;
};

class Routine {
public:
	struct promise_type {
		std::shared_ptr<RoutineState> state;
		promise_type();
		Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this), state); }
		std::suspend_always initial_suspend() noexcept { return {}; }
		std::suspend_always final_suspend() noexcept { return {}; }
		void return_void() {}
		void unhandled_exception() { throw; }
	};

	Routine(Routine&& o) noexcept : m_frame(std::exchange(o.m_frame, nullptr)), m_state(std::move(o.m_state)) {}
	~Routine();

private:
	friend class Routines;
	Routine(std::coroutine_handle<promise_type> frame, std::shared_ptr<RoutineState> state)
		: m_frame(frame), m_state(std::move(state)) {}
	std::coroutine_handle<promise_type> m_frame;
	std::shared_ptr<RoutineState> m_state;
};

// What a routine can wait for. GCC 12 destroys a lambda's captures twice when it stands in the co_await itself: capture
// no Ref there, but write `while (...) co_await NextStep();`.
struct Wait {
	std::function<bool(float dt)> isOver; // asked once a step, from the next one on
	bool await_ready() const { return false; }
	void await_suspend(std::coroutine_handle<Routine::promise_type> frame);
	void await_resume() const {}
	operator Routine() &&; // for one that only waits: Start(Glide(...))
};
Wait NextStep();
Wait Seconds(float seconds);
Wait Until(std::function<bool()> condition);
Wait Finished(RoutineHandle other);
