// What the player gets for watching a video, or for not watching it.
#pragma once

#include "engine/objects/class.h"
#include "engine/objects/living.h"
#include "game/enums/candy_source.h"
#include "game/enums/incent_type.h"
#include "game/enums/open_type.h"

#include <memory>

namespace game {

class CandyBox;
class CandyDefinition;
class ProductCandy;
class UIBase;

// An offer is resolved only once; later calls to complete, decline or cancel have no effect.
class VideoOffer : public engine::Record {
	RECORD(VideoOffer, engine::Record)
	CLASS_ENUM(State, Incomplete, Success, Failure, Declined)

	State CurrentState() const { return m_state; }
	bool complete(int32_t points); // the offer fails if there are no points
	bool decline();
	bool cancel(); // ends the offer without calling on_decline()

protected:
	virtual bool on_complete() { return true; }
	virtual bool on_decline() { return true; }

private:
	State m_state = State::Incomplete;
};

// Puts boxes of a candy on the board.
class VideoOfferCandy : public VideoOffer {
	RECORD(VideoOfferCandy, VideoOffer)
	VideoOfferCandy() = default;
	VideoOfferCandy(std::shared_ptr<CandyDefinition> definition, int32_t amount)
	    : Definition(std::move(definition)), Amount(amount)
	{}

	std::shared_ptr<CandyDefinition> Definition; // the candy before any upgrade
	int32_t Amount = 1;
	game::CandySource CandySource = game::CandySource::Video;

protected:
	bool on_complete() override;
};

// Makes a candy purchase either way; after the video it delivers a better candy for the same price.
class VideoOfferCandyUpgrade : public VideoOfferCandy {
	RECORD(VideoOfferCandyUpgrade, VideoOfferCandy)
	std::shared_ptr<CandyDefinition> DefinitionUpgrade;
	game::IncentType IncentType = game::IncentType::VideoProductCandyUpgrade;
	engine::Ref<ProductCandy> Product;
	engine::Ref<UIBase> Buyer; // the source of the purchase

protected:
	bool on_complete() override;
	bool on_decline() override;

private:
	bool purchase(const std::shared_ptr<CandyDefinition>& delivered, game::CandySource source);
};

// Replaces a box on the board with boxes that hold better candies.
class VideoOfferCandyBoxUpgrade : public VideoOfferCandyUpgrade {
	RECORD(VideoOfferCandyBoxUpgrade, VideoOfferCandyUpgrade)
	std::shared_ptr<game::CandyBox> CandyBox;
	game::OpenType OpenType = game::OpenType::Invalid;

protected:
	bool on_complete() override;
	bool on_decline() override;
};

} // namespace game
