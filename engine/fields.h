#pragma once

// Fields are listed once: a component lists what its author writes, a record what it keeps. The same list loads a
// scene, writes a record, reads it back and copies an object.
//
//	struct DoorSaveModel {
//		int m_isOpen = 0;
//		void List(Fields& f) { f("m_isOpen", m_isOpen); }
//	};

#include "engine/math.h"
#include "engine/ref.h"
#include <memory>
#include <span>
#include <string>
#include <vector>

class SceneObject;
struct Sprite;
struct Material;
struct AudioClip;
using SpritePtr = std::shared_ptr<Sprite>;
using MaterialPtr = std::shared_ptr<Material>;
using AudioClipPtr = std::shared_ptr<AudioClip>;

// A Ref field without its type.
class RefField {
public:
	virtual ~RefField() = default;
	virtual const Referable* Get() const = 0;
	virtual bool Set(Referable* target) = 0;                         // false: of another type
	virtual Referable* FindOn(SceneObject& object, int n) const = 0; // the n-th of the field's type on an object
};

class Fields {
public:
	virtual ~Fields() = default;

	// One field of the list. A field that isn't there when it is read keeps its default.
	template <class T> void operator()(const char* name, T& value) {
		if (!Enter(name)) return;
		Value(value);
		Leave();
	}

	// Saved games keep yes and no as 1 and 0.
	void Flag(const char* name, bool& flag) {
		int number = flag;
		(*this)(name, number);
		flag = number != 0;
	}

	virtual void Value(bool&) = 0;
	virtual void Value(int&) = 0;
	virtual void Value(float&) = 0;
	virtual void Value(double&) = 0;
	virtual void Value(std::string&) = 0;
	virtual void Value(Vector2&) = 0;
	virtual void Value(Vector3&) = 0;
	virtual void Value(Color&) = 0;
	virtual void Value(Color32&) = 0;
	virtual void Value(SpritePtr&) = 0;
	virtual void Value(MaterialPtr&) = 0;
	virtual void Value(AudioClipPtr&) = 0;
	virtual void Value(RefField&&) = 0;

	template <class T> void Value(Ref<T>& ref);

	template <class T>
		requires std::is_enum_v<T>
	void Value(T& value) {
		int number = int(value);
		// An enumeration that offers NamesOf(T) can be authored by name.
		if constexpr (requires { NamesOf(value); }) Named(number, NamesOf(value));
		else Value(number);
		value = T(number);
	}

	template <class T> void Value(std::vector<T>& list) {
		size_t count = BeginList(list.size());
		list.resize(count);
		for (size_t i = 0; i < count; i++) {
			Entry(i);
			if constexpr (std::is_same_v<T, bool>) {
				bool value = list[i];
				Value(value);
				list[i] = value;
			} else {
				Value(list[i]);
			}
			Leave();
		}
		EndList();
	}

	template <class T>
		requires requires(T& record, Fields& f) { record.List(f); }
	void Value(T& record) {
		BeginRecord();
		record.List(*this);
		EndRecord();
	}

	virtual bool Enter(const char* name) = 0;
	virtual void Leave() = 0;
	virtual void BeginRecord() {}
	virtual void EndRecord() {}
	virtual size_t BeginList(size_t size) = 0; // how many entries follow: the given number, or the one read
	virtual void Entry(size_t index) = 0;
	virtual void EndList() {}
	virtual void Named(int& value, std::span<const char* const> names) = 0;
};
