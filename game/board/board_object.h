// Base class of the objects that occupy a board socket.
#pragma once

#include "game/save/save_object_base.h"

namespace game {

// The object saves its own socket index; BoardManager puts it back in that socket at start-up.
class BoardObject : public SaveObjectBase {
public:
	static constexpr int32_t MAX_SOCKET_INDEX = 18;
	static inline engine::Event<BoardObject&> on_board_object_socket_changed_event;

	virtual int32_t Level() const = 0;
	virtual void clear_restrictions() {} // subclasses with restrictions call this on creation

	// Returns -1 off the board. An impossible saved index reads as MAX_SOCKET_INDEX, which no board has, so
	// the board finds the object another place when it is set up.
	int32_t SocketIndex() const { return m_socket_index < -1 ? MAX_SOCKET_INDEX : m_socket_index.get(); }
	void set_SocketIndex(int32_t index) { m_socket_index = index; }
	bool IsOnBoard() const { return SocketIndex() >= 0; }
	bool CanMove() const { return m_can_move; } // whether the player may drag it to another socket
	void set_CanMove(bool can_move) { m_can_move = can_move; }

	// Returns false if the index is unchanged or out of range.
	bool assign_socket_index(int32_t index)
	{
		return index >= 0 && index <= MAX_SOCKET_INDEX && change_socket_index(index);
	}
	bool remove_socket_index() { return change_socket_index(-1); }

private:
	bool change_socket_index(int32_t index)
	{
		if (index == SocketIndex()) return false;
		m_socket_index = index;
		on_board_object_socket_changed_event(*this);
		return true;
	}

	Saved<int32_t> m_socket_index{this, "SocketIndex", -1, {.max = MAX_SOCKET_INDEX}};
	bool m_can_move = false;
};

} // namespace game
