// Living objects, and weak references that become null when their target is destroyed.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

namespace engine {

// Thrown when a null or expired Ref is dereferenced. Engine callbacks are guarded, so it aborts the current
// callback, not the game.
struct NullReference : std::runtime_error {
	explicit NullReference(const char* where); // the accessor, which names the type
};
[[noreturn]] void throw_null_reference(const char* where);

// Uniquely identifies a Living object. Indices are reused, each time with a new generation.
struct Id {
	uint32_t index = 0;
	uint32_t generation = 0; // 0 marks the null id
	bool operator==(const Id&) const = default;
};

// Base class of everything a Ref can point to or an Event can call: scene objects, components, and the
// records and services that subscribe to events. Main thread only.
class Living {
public:
	Living();
	virtual ~Living() { die(); }
	Living(const Living&) = delete;
	Living& operator=(const Living&) = delete;

	Id id() const { return m_id; }
	static bool is_alive(Id id) { return id.generation != 0 && s_generations[id.index] == id.generation; }
	virtual std::string describe() const; // the object's path and class, for log messages

protected:
	void die(); // invalidates all references; call it before destruction begins

private:
	// Indexed by Id::index; valid until the process exits.
	static inline const uint32_t* s_generations = nullptr;
	Id m_id;
};

// The untyped base of Ref<T>, used by the content loader and by copying.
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

// A weak pointer to a Living object; it becomes null when the object is destroyed. Trivially copyable, so
// pass and capture it by value. T may be incomplete until the Ref is used.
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
