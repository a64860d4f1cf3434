#include "game/board/ui/active_candy_merge.h"

#include "game/board/ui/widget_board_socket.h"
#include "game/board/ui/widget_candy.h"

namespace game {

ActiveCandyMerge::ActiveCandyMerge(const CandyMergeData& data, WidgetCandy* source, WidgetCandy* target,
                                   WidgetBoardSocket* socket)
    : Data(data),
      WidgetSource(source),
      WidgetTarget(target),
      SocketTarget(socket),
      PositionStartSource(source->object().world_position()),
      PositionStartTarget(target->object().world_position()),
      ScaleStartSource(source->object().scale()),
      ScaleStartTarget(target->object().scale())
{
	target->begin_merge();
	source->begin_merge();
}

bool ActiveCandyMerge::is_merging(const engine::Ref<WidgetCandy>& widget, const Ptr<Candy>& candy)
{
	return widget && widget->State() == WidgetBoardObjectState::CandyMerging && widget->Candy() == candy;
}

bool ActiveCandyMerge::is_alive() const
{
	if (!SocketTarget || SocketTarget->WidgetObject() != WidgetTarget.get()) return false;
	if (State == CandyMergeState::Scale) return is_merging(WidgetTarget, Data.CandyNew);
	return is_merging(WidgetTarget, Data.Candy_01) && is_merging(WidgetSource, Data.Candy_00);
}

} // namespace game
