// A pair that is serialized and copied with the record that contains it.
#pragma once

#include "engine/objects/field.h"

namespace hadrix {

template<class T, class U> class SerializablePair : public engine::Record {
	using Base = engine::Record;

public:
	SerializablePair() = default;
	SerializablePair(T t, U u) { set(std::move(t), std::move(u)); }
	void set(T t, U u)
	{
		First = std::move(t);
		Second = std::move(u);
	}

	T First{};
	U Second{};
	FIELDS(First, Second)
};

} // namespace hadrix
