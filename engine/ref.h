#pragma once

// Ref<T>: a weak handle for everything kept across steps. It reads as none once its object has left the scene.

#include <functional>
#include <type_traits>
#include <utility>

class Referable {
public:
	Referable() = default;
	Referable(const Referable&) = delete;
	Referable& operator=(const Referable&) = delete;
	virtual ~Referable() { Unlink(); }

protected:
	void Unlink(); // every Ref to this reads as none from now on, and so does every later one

private:
	friend class Link;
	struct Block {
		const Referable* target;
		int refs;
	};
	mutable Block* m_block = nullptr;
	bool m_unlinked = false;
};

class Link {
public:
	Link() = default;
	explicit Link(const Referable* target);
	Link(const Link& o) : m_block(o.m_block) {
		if (m_block) ++m_block->refs;
	}
	Link(Link&& o) noexcept : m_block(std::exchange(o.m_block, nullptr)) {}
	Link& operator=(Link o) noexcept { return std::swap(m_block, o.m_block), *this; }
	~Link();

	bool IsAlive() const { return m_block && m_block->target; }
	const void* Identity() const { return m_block; } // outlives the target: safe as a key

private:
	friend class Referable;
	Referable::Block* m_block = nullptr;
};

template <class T> class Ref {
public:
	Ref() = default;
	Ref(std::nullptr_t) {}
	Ref(T* target) : m_link(ToReferable(target)), m_target(target) {}
	template <class U>
		requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
	Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

	T* Get() const { return m_link.IsAlive() ? m_target : nullptr; }
	operator T*() const { return Get(); }
	T* operator->() const { return Get(); }
	const void* Identity() const { return m_link.Identity(); }

private:
	static const Referable* ToReferable(T* target) {
		if constexpr (std::is_convertible_v<T*, const Referable*>) return target;
		else return dynamic_cast<const Referable*>(target); // an interface, implemented by some component
	}

	Link m_link;
	T* m_target = nullptr;
};

// Shared values (sprites, clips, materials) are std::shared_ptr; Ref is for what lives in the scene.
