// One cell of the board.
#pragma once

#include "game/util/weighted_object.h"

#include <memory>

namespace game {

class BoardObject;

// Holds at most one object. Only empty sockets have a weight, so a weighted draw picks an empty one. Sockets
// are not saved; each object saves its socket index.
class BoardSocket : public IWeightedObject {
public:
	explicit BoardSocket(int32_t index) : m_index(index) {}

	int32_t Index() const { return m_index; }
	const std::shared_ptr<game::BoardObject>& BoardObject() const { return m_board_object; }
	bool IsEmpty() const { return !m_board_object; }

	// Overwrites the current object, so callers clear the socket first. Returns false if `object` is null.
	bool assign(std::shared_ptr<game::BoardObject> object);
	void clear() { m_board_object.reset(); } // does not reset the object's socket index

	int32_t Weight() const override { return m_weight; }
	void cache_weight() override { m_weight = IsEmpty(); }

private:
	int32_t m_index;
	int32_t m_weight = 0;
	std::shared_ptr<game::BoardObject> m_board_object;
};

} // namespace game
