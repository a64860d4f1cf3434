// One cell of the board.
#pragma once

#include "game/util/weighted_object.h"

#include <memory>

namespace game {

class BoardObject;

// Holds one object at most. A draw among all sockets gives one of the empty ones. Sockets are not saved: the
// objects remember theirs.
class BoardSocket : public IWeightedObject {
public:
	explicit BoardSocket(int32_t index) : m_index(index) {}

	int32_t Index() const { return m_index; }
	const std::shared_ptr<game::BoardObject>& BoardObject() const { return m_board_object; }
	bool IsEmpty() const { return !m_board_object; }

	// Takes the place of whatever lies there: callers clear first. False without an object.
	bool assign(std::shared_ptr<game::BoardObject> object);
	void clear() { m_board_object.reset(); } // the object still remembers the socket

	int32_t Weight() const override { return m_weight; }
	void cache_weight() override { m_weight = IsEmpty(); }

private:
	int32_t m_index, m_weight = 0;
	std::shared_ptr<game::BoardObject> m_board_object;
};

} // namespace game
