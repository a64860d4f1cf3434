/*
 * Stores a non-null object in a cell, then gives it the cell's index to save.
 */
#include "game/board/board_socket.h"

#include "game/board/board_object.h"

namespace game {

bool BoardSocket::assign(std::shared_ptr<game::BoardObject> object)
{
	if (!object) return false;
	m_board_object = std::move(object);
	m_board_object->assign_socket_index(m_index);
	return true;
}

} // namespace game
