#include "tests/support/touch.h"

#include "engine/ui/label.h"
#include "engine/ui/touch/button.h"
#include "game/ui/base/interface_piece.h"

#include <algorithm>
#include <ostream>

using namespace game;

engine::UIButton* find_button(Piece piece, std::string_view action)
{
	if (!piece) return nullptr;
	for (InterfacePiece* const part : piece->all_in_children<InterfacePiece>(/*with_inactive=*/false))
		for (engine::UIButton* const button : part->get_buttons(action))
			if (button->object().active_in_hierarchy()) return button;
	return nullptr;
}

void tap(Piece piece, std::string_view action, double seconds)
{
	REQUIRE(piece);
	const engine::UIButton* const button = find_button(piece, action);
	if (!button) FAIL("no visible button of " << piece->name << " calls " << std::string(action));
	Player::click(button->object());
	run_for(seconds);
}

std::ostream& operator<<(std::ostream& out, const LabelSearch& search)
{
	out << search.piece->name << " shows";
	for (const auto* const label : search.piece->all_in_children<engine::UILabel>(/*with_inactive=*/false))
		if (!label->text().empty()) out << " \"" << label->text() << '"';
	return out;
}

static LabelSearch search(Piece piece, const std::function<bool(const std::string&)>& is_wanted)
{
	REQUIRE(piece);
	return {piece,
	        std::ranges::any_of(piece->all_in_children<engine::UILabel>(/*with_inactive=*/false),
	                            [&](const engine::UILabel* label) { return is_wanted(label->text()); })};
}

LabelSearch shows(Piece piece, std::string_view text)
{
	return search(piece, [&](const std::string& each) { return each == text; });
}

LabelSearch mentions(Piece piece, std::string_view part)
{
	return search(piece, [&](const std::string& each) { return each.find(part) != each.npos; });
}
