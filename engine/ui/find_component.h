// A faster SceneObject::get() for code that walks the whole hierarchy.
#pragma once

#include "engine/objects/scene_object.h"

#include <cstdint>
#include <typeinfo>

namespace engine {

// Returns the object's first living component that is a T, or null. A dynamic_cast compares class names up
// the whole inheritance chain, so its answer is remembered for each component class. Main thread only.
template<class T> T* find_component(const SceneObject& object)
{
	struct Answer {
		const std::type_info* type;
		bool is_match;
	};
	constexpr int SLOT_BITS = 8; // Classes that share a slot evict each other.
	static Answer s_answers[1 << SLOT_BITS];

	for (const auto& owner : object.components()) {
		Component* const component = owner.get();
		if (!component) continue; // while it is being deleted
		const std::type_info* const type = &typeid(*component);
		Answer& answer = s_answers[uint64_t(uintptr_t(type)) * 0x9E3779B97F4A7C15 >> (64 - SLOT_BITS)];
		if (answer.type != type) answer = {type, dynamic_cast<T*>(component) != nullptr};
		if (answer.is_match) return Ref<T>(static_cast<T*>(component)).get();
	}
	return nullptr;
}

} // namespace engine
