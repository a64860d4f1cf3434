// What the player gets for watching a video, or for not watching it.
#pragma once

#include "engine/core/class.h"
#include "game/enums/candy_source.h"
#include "game/enums/incent_type.h"
#include "game/enums/open_type.h"

#include <memory>

namespace game {

class CandyBox;
class CandyDefinition;

// Decided once: later answers change nothing.
class VideoOffer : public engine::Record {
	RECORD(VideoOffer, engine::Record)
	CLASS_ENUM(State, Incomplete, Success, Failure, Declined)

	State CurrentState() const { return m_state; }
	bool complete(int32_t points); // without points it has failed
	bool decline();
	bool cancel(); // without what declining does

protected:
	virtual bool on_complete() { return true; }
	virtual bool on_decline() { return true; }

private:
	State m_state = State::Incomplete;
};

class VideoOfferCandy : public VideoOffer {
	RECORD(VideoOfferCandy, VideoOffer)
	std::shared_ptr<CandyDefinition> Definition; // that the player has now
	int32_t Amount = 1;
	game::CandySource CandySource = game::CandySource::Invalid;
};

class VideoOfferCandyUpgrade : public VideoOfferCandy {
	RECORD(VideoOfferCandyUpgrade, VideoOfferCandy)
	std::shared_ptr<CandyDefinition> DefinitionUpgrade;
	game::IncentType IncentType = game::IncentType::VideoProductCandyUpgrade;
};

// Boxes with better candies in place of one that lies on the board.
class VideoOfferCandyBoxUpgrade : public VideoOfferCandyUpgrade {
	RECORD(VideoOfferCandyBoxUpgrade, VideoOfferCandyUpgrade)
	std::shared_ptr<game::CandyBox> CandyBox;
	game::OpenType OpenType = game::OpenType::Invalid;

protected:
	bool on_complete() override;
	bool on_decline() override;
};

} // namespace game
