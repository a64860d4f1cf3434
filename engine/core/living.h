// What can be referred to, and references that notice its destruction.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

namespace engine {

// Thrown when code reaches through a reference to something that is not there.
// Every callback of the engine is guarded, so this ends one step, never the game.
struct NullReference : std::runtime_error {
	explicit NullReference(const char* where); // the accessor, which names the type
};
[[noreturn]] void throw_null_reference(const char* where);

// Names one living thing for ever: an index is reused, its generation is not.
struct Id {
	uint32_t index = 0, generation = 0; // generation 0 names nothing
	bool operator==(const Id&) const = default;
};

// What can be referred to and can listen: scene objects, components, and those records
// and services that subscribe to events. For the main thread only.
class Living {
public:
	Living();
	virtual ~Living() { die(); }
	Living(const Living&) = delete;
	Living& operator=(const Living&) = delete;

	Id id() const { return m_id; }
	static bool is_alive(Id id) { return id.generation != 0 && s_generations[id.index] == id.generation; }
	virtual std::string describe() const; // for messages: where it is and what

protected:
	void die(); // ends all references to it, before destructors take it apart

private:
	static inline const uint32_t* s_generations = nullptr; // by index; there to the very end of the program
	Id m_id;
};

// The part of a reference that knows no type: what authored data sets and copying follows.
class AnyRef {
public:
	AnyRef() = default;
	AnyRef(std::nullptr_t) {}
	AnyRef(Living* target) : m_target(target), m_id(target ? target->Living::id() : Id{}) {}

	explicit operator bool() const { return Living::is_alive(m_id); }
	Living* living() const { return Living::is_alive(m_id) ? m_target : nullptr; }
	Id id() const { return m_id; }
	friend bool operator==(const AnyRef& a, const AnyRef& b) { return a.living() == b.living(); }

protected:
	Living* m_target = nullptr;
	Id m_id;
};

// Points at something living and turns false once that is destroyed.
// Trivially copyable: store it, capture it, pass it by value. T may be incomplete until it is used.
template<class T> class Ref : public AnyRef {
public:
	Ref() = default;
	Ref(std::nullptr_t) {}
	Ref(T* target) : AnyRef(static_cast<Living*>(const_cast<std::remove_const_t<T>*>(target))) {}
	template<class U> requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
	Ref(const Ref<U>& other) : AnyRef(other)
	{}

	T* get() const { return Living::is_alive(m_id) ? static_cast<T*>(m_target) : nullptr; }
	T& operator*() const { return *operator->(); }
	T* operator->() const
	{
		if (!Living::is_alive(m_id)) throw_null_reference(__PRETTY_FUNCTION__);
		return static_cast<T*>(m_target);
	}
};

} // namespace engine
