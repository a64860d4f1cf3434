// The analytics events that the shipped game does not reach, and the data that events share.
#include "engine/values/format.h"
#include "game/ads/interstitials/internal_interstitial.h"
#include "game/ads/ui/popup_rate_us.h"
#include "game/ads/ui/promotions.h"
#include "game/board/candy_box.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/economy/ui/screen_vip.h"
#include "game/economy/ui/widget_perk_info.h"
#include "game/economy/wallet/currency.h"
#include "game/enums/currency_source.h"
#include "game/enums/push_notification_type.h"
#include "game/enums/ui_source.h"
#include "game/events/tournament/ui/toast_tournament_timer.h"
#include "game/hud/toasts/toast_base.h"
#include "game/quests/achievements/achievement.h"
#include "game/quests/achievements/achievement_definition.h"
#include "game/quests/product_quest_refresh.h"
#include "game/quests/product_quest_skip.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/animals/product_egg_hybrid.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/currencies/product_token_gacha.h"
#include "game/shop/products/currencies/product_welcome_back.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_collect.h"
#include "game/shop/ui/popups/popup_not_enough_currency_soft.h"
#include "game/shop/ui/popups/popup_product_coupon.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/shop/ui/toasts/toast_product_pack_shop.h"
#include "game/shop/ui/toasts/toast_product_shop.h"
#include "game/social/ui/popup_game_social.h"
#include "game/social/ui/screen_facebook_inbox.h"
#include "game/tutorials/notifications/notification_manager.h"
#include "game/ui/popups/popup_no_internet.h"
#include "tests/game/analytics/analytics_fixture.h"
#include "tests/game/animals/egg_fixture.h"
#include "tests/game/events/lucky_fixture.h"
#include "tests/game/events/tournament_fixture.h"
#include "tests/game/quests/quest_fixture.h"
#include "tests/game/rewards/reward_fixture.h"
#include "tests/game/social/facebook_fixture.h"
#include "tests/support/festival.h"
#include "tests/support/touch.h"

using namespace analytics_test;

namespace {

// The keys that name the visible screen, as a pattern. A pattern has to list an event's keys in
// order, so this text stands where the screen is appended: before Value in the currency events,
// and alone where a test looks at the screen's data by itself. The source is left open.
const std::string HABITAT = "ScreenName=ScreenHabitat ShowSource=*";

// Returns a new inactive piece of the class, made without its template.
template<class T> T* make_piece()
{
	// The object is switched off before the class is added, so in here the piece is at no point
	// active while the parts from its template are missing. The tests hand such pieces to events
	// and to MetricData instead of showing them.
	engine::SceneObject& object = UIManager::SceneObject()->add_child("piece");
	object.set_active(false);
	return &object.add<T>();
}

// Raises a product's purchased event for 5 treats, and checks the keys that precede those of every purchase.
template<class T, class... Parameters, class... Goods>
void check_purchase(engine::Event<T&, Parameters...>& event, const std::string& own_keys,
                    const std::string& type, const Goods&... goods)
{
	// The goods go between the product and the price, where the event has its extra parameters, so
	// one helper serves events with an egg or a candy and events without. The own keys are joined
	// directly to Price, so unless they are empty they must end with a blank. The type is part of
	// the pattern and may contain "*".
	const CurrencyDelta price(CurrencyType::Treat, 5, CurrencySource::UnitTest);
	event(author<T>("Product"), goods..., price, PurchaseType::Sale, ScreenManager::get_active());
	expect("Currency:Treat:Spent", own_keys + "Price=5 ProductType=" + type +
	                                   " PurchaseType=Sale Source=UnitTest UniqueID=* " + HABITAT +
	                                   " Value=5");
}

} // namespace

TEST_CASE("analytics: currency gains send events, except frequent ones and those from debugging")
{
	play_recorded([] {
		using Type = CurrencyType;
		using Source = CurrencySource;
		// The choice depends on the pair, not on the currency or the source alone: a merge combo
		// is reported for treats but not for festival currency, and festival currency is reported
		// from a quest but not from a merge combo.
		const struct {
			Type type;
			Source source;
			bool is_sent;
		} CASES[] = {{Type::HabitatPoint, Source::Quest, true},
		             {Type::Festival, Source::Quest, true},
		             {Type::Treat, Source::MergeCombo, true},
		             {Type::Festival, Source::MergeCombo, false},
		             {Type::Festival, Source::ProductCandy, false},
		             {Type::Soft, Source::Quest, false},
		             {Type::XP, Source::Quest, false},
		             {Type::Treat, Source::Profit, false},
		             {Type::Treat, Source::Debug, false},
		             {Type::Treat, Source::UnitTest, false}};
		for (const auto& each : CASES) {
			// Raises the event without changing the balance, which is why the expected data has no
			// Currency_Current key. The amount is -5 and the expected value 5, so the sign must be
			// dropped on the way.
			Currency::on_currency_added_event(*CurrencyManager::get(each.type), -5, each.source);
			if (each.is_sent)
				expect(engine::format("Currency:{0}:Earned", each.type),
				       engine::format("Source={0} {1} Value=5", each.source, HABITAT));
			// expect() has already removed the event of a reported pair. An empty record therefore
			// means exactly one event for such a pair, and none for the others.
			CHECK_MESSAGE(s_sent.empty(), engine::format("{0} from {1}", each.type, each.source));
		}
		// Unlike the table, this changes the balance, so the event also carries the amount after
		// the gain, here 2. VIP currency adds the VIP level and the remaining time as well,
		// between the source and the balance.
		economy_test::give(Type::VIP, 2);
		expect("Currency:VIP:Earned",
		       "Source=DailyReward SecondsRemaining=* VIPLevel=#1 Currency_Current_VIP=2 " + HABITAT +
		           " Value=2");
	});
}

TEST_CASE("analytics: products that the shop does not list report their goods and their price")
{
	play_recorded([] {
		const Ptr<Egg> egg = BoardManager::create_egg(EggType::Basic_01_03, EggSource::Reward);
		const Ptr<Candy> candy = habitat_test::put_candy(2);
		// Ends with a blank because check_purchase() puts Price right behind it. The normal egg
		// and the hybrid egg share these keys, as both purchases deliver the same egg.
		const std::string egg_keys = "AnimalCategory=* EggType=Basic_01_03 ";
		check_purchase(ProductCandy::on_product_candy_purchased_event, "CandyLevel=#2 ", "Candy", candy);
		check_purchase(ProductCurrencyTreat::on_product_currency_treat_purchased_event, "CurrencyTreat=* ",
		               "CurrencyTreat");
		check_purchase(ProductEgg::on_product_egg_purchased_event, egg_keys, "Egg", egg);
		check_purchase(ProductEggAccelerate::on_product_egg_accelerate_purchased_event, "", "EggAccelerate");
		// The pattern accepts any product type that starts with "Egg", while the two calls above
		// demand their exact type.
		check_purchase(ProductEggHybrid::on_product_egg_hybrid_purchased_event, egg_keys, "Egg*", egg);
		check_purchase(ProductQuestRefresh::on_product_quest_refresh_purchased_event, "", "QuestRefresh");
		check_purchase(ProductQuestSkip::on_product_quest_skip_purchased_event, "", "QuestSkip");
		check_purchase(ProductRewardBundle::on_product_reward_bundle_purchased_event, "TierType=* ",
		               "RewardBundle");
		check_purchase(ProductTokenGacha::on_product_token_gacha_purchased_event, "", "TokenGacha");
		check_purchase(ProductWelcomeBack::on_product_welcome_back_double_purchased_event, "", "WelcomeBack");

		// check_purchase() removes just the event that it looks for. Dropping whatever else was
		// recorded lets the emptiness check below speak for the three purchases that follow.
		s_sent.clear();
		ScreenBase* const screen = ScreenManager::get_active();
		const CurrencyDelta cash(CurrencyType::Soft, 5, CurrencySource::ProductCandy);
		const CurrencyDelta treats(CurrencyType::Treat, 5, CurrencySource::ProductCandy);
		// Neither this purchase with soft currency nor the next one, paid in treats but through
		// the quick-buy product, may leave an event. Both are covered by the emptiness check after
		// the gacha, not by a check of their own.
		ProductCandy::on_product_candy_purchased_event(author<ProductCandy>("Candy"), candy, cash,
		                                               PurchaseType::Default, screen);
		ProductCandy::on_product_candy_purchased_event(*ProductManager::get_first<ProductCandyQuickBuy>(),
		                                               candy, treats, PurchaseType::Default, screen);
		ProductAnimalGacha& gacha = *ProductManager::get_first<ProductAnimalGacha>();
		// A free spin is reported as a spin and not as spent currency: once the spin event is
		// removed, the record must be empty.
		ProductAnimalGacha::on_product_animal_gacha_purchased_event(gacha, gacha.PriceFree(),
		                                                            PurchaseType::Free, screen);
		expect("Gameplay:Gacha:Spin", "PurchaseType=Free ProductType=AnimalGacha"); // No animal was awarded.
		CHECK(s_sent.empty());

		economy_test::give(CurrencyType::Soft, 10);
		// Passed straight to the manager, the same soft price that left no event for a candy is
		// reported for the gacha. Spent soft currency also carries PPS_SOFT, which the treat
		// purchases above do not have.
		MetricsManager::track_product_purchased(gacha, cash, PurchaseType::Default, screen);
		expect(
		    "Currency:Soft:Spent",
		    "Price=5 ProductType=* PurchaseType=* Source=* UniqueID=* Currency_Current_Soft=* PPS_SOFT=0 " +
		        HABITAT + " Value=5");
	});
}

TEST_CASE("analytics: real-money purchases report their screen, and whether the gem sale is running")
{
	play_recorded([] {
		ProductCurrencyPremium& gem_product = *open_store().at(0);
		auto& subscription = author<ProductSubscription>("Subscription");
		// The authored product has no type of its own from game data, so the field is set by name.
		// This is the value that the event reports as ProductType.
		field<ProductTypeIAP>(subscription, "product_type") = ProductTypeIAP::Subscription;
		ScreenBase* const screen = ScreenManager::get_active();
		// The first pass runs without a sale and the second with one. The text goes straight into
		// the patterns, so outside a sale the IsSale key must be absent; IsSale=False would not
		// match.
		for (const std::string sale : {"", "IsSale=True "}) {
			if (!sale.empty()) {
				PlayerManager::set_Level(CurrencyPremiumSale::LEVEL_REQUIREMENT);
				// The order matters. The end date is taken from the game's date after the clock
				// has moved and a step has run. Taken before the jump of 8 days, "one day later"
				// would already be 7 days in the past. The set-up comes last, when the level, the
				// clock and the end date are in place.
				engine::Date::set_utc_now(engine::Date::utc_now().add_days(8));
				Player::step();
				CurrencyPremiumSale::END_DATE = Main::Date().add_days(1);
				CurrencyPremiumSale::setup();
			}
			ProductSubscription::on_product_subscription_purchased_event(subscription, PurchaseType::Default,
			                                                             screen);
			expect("Currency:PremiumIAP:Earned", "ProductType=Subscription " + sale + HABITAT + " Value=*");
			// The expected value of 220 is the number in the product's type,
			// CurrencyPremium_00220_USD002. The gem product also reports a price tier, which the
			// subscription does not.
			MetricsManager::track_product_iap_purchased(gem_product, screen);
			expect("Currency:PremiumIAP:Earned",
			       "PriceTierTarget=* ProductType=CurrencyPremium_00220_USD002 " + sale + HABITAT +
			           " Value=220");
		}
		// The sale from the second pass is still on, yet the data holds just the screen's keys, so
		// IsSale is not added by this method. Without a screen the result is empty rather than an
		// empty map, and callers have to test it before they read it.
		CHECK(matches(describe(MetricsManager::get_product_data(screen).value()), HABITAT));
		CHECK_FALSE(MetricsManager::get_product_data(nullptr));
	});
}

TEST_CASE("analytics: quests, achievements and profit boosts send their events")
{
	GameFolder().play([] {
		// The game is started by quest_test here instead of play_recorded(), so the record is not
		// emptied after the start. The checks therefore look for single paths and do not demand an
		// empty record.
		start_recording();
		quest_test::start_with("");
		const Ptr<Quest> quest =
		    quest_test::activate("quest_type='Incent' difficulty='Easy' reward_tier_type='Silver' value='5'");
		const std::string keys =
		    "Category=* Difficulty=Easy QuestType=Incent RewardTierType=Silver UniqueID=1";
		expect("Gameplay:Quest:Activated", keys);
		// Progress of 1 must not report a completion yet. The second call passes the whole goal,
		// which finishes the quest.
		quest->update_progress(1);
		CHECK(count_sent("Gameplay:Quest:Completed") == 0);
		quest->update_progress(quest->Goal());
		// The experience comes before the quest's keys. It is a JSON object, which describe()
		// strips of quotes and blanks, so the whole object counts as one value of the pattern.
		expect("Gameplay:Quest:Completed", "XP={XPCurrent:*,XPNeeded:*} " + keys);

		const auto definition = std::make_shared<AchievementDefinition>();
		// The definition is built by hand and its identifier is set by name, as it does not come
		// from the game's data. The events below report it as UniqueID.
		engine::find_field(*definition, "unique_id").as<std::string>() = "Tycoon";
		const Ptr<Achievement> achievement = Achievement::create(definition);
		Achievement::on_achievement_tier_complete_event(achievement, 2);
		expect("Gameplay:Progression:Achievements:Completed", "UniqueID=Tycoon Value=2");
		Achievement::on_achievement_claimed_event(achievement, 1);
		// The tier is stored twice, as the event's integer value and as text in its data. This
		// check has to come before expect(), which removes the event from the record.
		CHECK(s_sent.back().event.ValueInt == 1);
		expect("Gameplay:Progression:Achievements:Claimed", "UniqueID=Tycoon Value=1");

		// A boost from the premium currency is not reported, and one from a video is. The lineage
		// is the same in both calls, so the source makes the difference.
		ProfitBoostManager::activate_boost(LineageType::Earth, ProfitBoostSource::CurrencyPremium);
		CHECK(count_sent("Gameplay:ProfitBoost:Activated") == 0);
		ProfitBoostManager::activate_boost(LineageType::Earth, ProfitBoostSource::Video);
		expect("Gameplay:ProfitBoost:Activated", "Source=Video");
	});
}

TEST_CASE("analytics: duplicate animals, rewards, promotions and push notifications send their events")
{
	play_recorded([] {
		const Ptr<Animal> tiger = economy_test::adopt();
		const Ptr<Egg> egg = BoardManager::create_egg(EggType::Basic_01_03, EggSource::Reward);
		// The expected amount is asked from AnimalManager, so the test keeps working when the
		// game's balance changes. It has no "#" in front, because the event does not store it as
		// an integer.
		Egg::on_egg_hatched_event(egg, tiger, /*duplicate=*/true);
		expect("Gameplay:Egg:Hatched",
		       engine::format("AccelerationType=* Animal=* Currency={0} CurrencyType=Treat AnimalCategory=* "
		                      "EggType=Basic_01_03",
		                      AnimalManager::get_currency_treat_amount(tiger)));

		reward_fixture::bundle_of("Treat,A:3", RewardSource::Festival)
		    ->claim(); // A festival's reward without an objective.
		expect("Gameplay:RewardsClaimed", "RewardsClaimed=({RewardTierType:*,RewardID:*}) XP={*}");
		// Two rewards show how the list is written: their identifiers are joined with "|" in the
		// order of the definitions. The tier is the one that DailyRewardManager gives for day 0,
		// matching DayNumber=#0.
		const RewardDefinitions rewards = reward_fixture::definitions_of("Treat,A:3|Premium,A:1");
		MetricsManager::on_daily_rewards_collected_listener(rewards);
		expect("Gameplay:DailyReward:Claimed",
		       "ConsecutiveDays=#0 DayNumber=#0 RewardID=" + rewards[0]->UniqueID() + "|" +
		           rewards[1]->UniqueID() +
		           " RewardTierType=" + EnumHelper::get_string(DailyRewardManager::get_tier_type(0)));

		// The three classes of toast share one path, so they are counted together. Counting leaves
		// the events in the record, which does no harm because the checks below use other paths.
		ToastBase::on_toast_tweens_show_event(make_piece<ToastProductShop>());
		ToastBase::on_toast_tweens_show_event(make_piece<ToastProductPackShop>());
		ToastBase::on_toast_tweens_show_event(make_piece<ToastCrossPromo>());
		CHECK(count_sent("UI:Toast:Promo:Displayed") == 3);
		InternalInterstitial::on_show_event(InternalInterstitialRateUs());
		// A pattern that ends in "Placement=" demands an empty placement, since there is no "*" to
		// stand for a text. The product pack's interstitial adds its product type after it.
		expect("UI:Displayed", "Identifier=InternalInterstitialRateUs Placement=");
		InternalInterstitial::on_show_event(InternalInterstitialProductPack());
		expect("UI:Displayed", "Identifier=InternalInterstitialProductPack Placement= ProductType=*");
		ScreenShop::on_screen_shop_hyperlink_event("PackStarter");
		expect("UI:Shop:Clicked", "ProductType=PackStarter");
		WidgetPerkInfo& info = egg_fixture::put_on_screen<WidgetPerkInfo>();
		info.object().set_active(false);
		info.populate(FestivalManager::get_definitions().at(0)->Perk());
		// The event is looked for after a second of play, so it may be sent in a later frame than
		// the call to populate().
		run_for(1);
		expect("UI:Widget:Displayed", "WidgetName=WidgetPerkInfo PerkType=*");

		NotificationManager::on_push_notification_processed_event(PushNotificationType::ChurnSale);
		expect("Notifications:Push:Received", "Name=ChurnSale");
		// Of the two churn notifications, the one with an incentive also names its reward. The
		// other must have no RewardID key, since the pattern has to cover all of the event's own
		// keys.
		NotificationManager::on_push_notification_processed_event(PushNotificationType::ChurnIncentivized);
		expect("Notifications:Push:Received", "Name=ChurnIncentivized RewardID=Premium");
	});
}

TEST_CASE("analytics: Facebook and the game platform send their events")
{
	GameFolder().play([] {
		using Facebook = hadrix::QVFacebookManager;
		start_recording();
		start_with_festivals();
		facebook_test::start_with_friends(2);
		// Without a pattern, expect() demands an event that has no keys beyond those that
		// describe() leaves out.
		expect("Facebook:LoginComplete");
		s_sent.clear();
		// An empty list means that nobody was invited or asked, and sends nothing. With entries,
		// Amount is their number: "a" and "b" give 2.
		Facebook::on_app_invite_completed_event({}, "id");
		Facebook::on_app_request_completed_event({}, "RewardKey");
		CHECK(s_sent.empty());
		Facebook::on_app_invite_completed_event({"a", "b"}, "id");
		expect("Facebook:InvitesSent", "Amount=#2");
		// Comes before the request because the events for requests describe the running festival.
		// The invitation above has no such keys.
		unlock_festivals();
		Facebook::on_app_request_completed_event({"a"}, "RewardKey");
		expect("Facebook:RequestSent", "Amount=#1 FestivalType=* FeatureState=Active");
		// Accepting 0 requests is still reported, unlike the empty lists above.
		ScreenFacebookInbox::on_facebook_requests_accepted_event(0);
		expect("Facebook:RequestAccepted", "Amount=#0 FestivalType=* FeatureState=Active");
		Facebook::logout();
		// The logout is reported during the frames that follow the call, so the game has to run
		// before the check.
		run_for(1);
		expect("Facebook:LogoutComplete");

		PopupGameSocial::on_popup_game_social_achievements_event();
		expect("UI:GooglePlayGames:Achievements:Clicked");
		PopupGameSocial::on_popup_game_social_leaderboards_event();
		expect("UI:GooglePlayGames:Leaderboards:Clicked");
	});
}

TEST_CASE("analytics: during a tournament, events carry its league, and its state in place of the festival's")
{
	GameFolder().play([] {
		start_recording();
		tournament::begin_at(tournament::ACTIVE, FeatureState::Active);
		// Before enrolling, the data says that the player is not enrolled and has neither a guest
		// flag nor a number of rewards. Both appear in the events after enroll().
		ToastBase::on_toast_tweens_show_event(make_piece<ToastTournamentTimer>());
		expect("UI:Toast:Gameplay:Displayed",
		       "Priority=#* WidgetName=ToastTournamentTimer FeatureState=Active IsTournamentEnrolled=False");

		tournament::enroll();
		// Read after enrolling, from the same league that the events name. The pattern for the
		// enrolment puts it first, then the number of rewards, then the state.
		const std::string league = "League=" + TournamentManager::ActiveLeague()->UniqueID();
		const std::string state = "FeatureState=Active IsTournamentEnrolled=True IsTournamentGuest=True";
		expect("Gameplay:Tournament:Enrolled", league + " NumTournamentRewards=#1 " + state);
		// Unlocks festivals, of which none is running.
		ABVariables::FESTIVAL_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(1);
		// No festival is running, so its type is Invalid, while FeatureState=Active comes from the
		// tournament. Here the number of rewards follows the state instead of preceding it.
		ScreenFacebookInbox::on_facebook_requests_accepted_event(3);
		expect("Facebook:RequestAccepted",
		       "Amount=#3 FestivalType=Invalid " + state + " NumTournamentRewards=#1");
		// The reward is described without being claimed. Its tournament source is what adds the
		// league and the percentile behind the usual tier and identifier.
		const Ptr<RewardBase> reward = reward_fixture::reward_of("Treat,A:3", RewardSource::Tournament);
		CHECK(matches(describe(MetricData().append_reward_data(reward)),
		              "RewardTierType=* RewardID=* " + league + " Percentile=*"));
	});
}

TEST_CASE(
    "analytics: popups and screens add data of their own, and a source other than the visible one is named")
{
	play_recorded([] {
		PopupRemoveAds* const remove_ads = make_piece<PopupRemoveAds>();
		field<ProductTypeIAP>(*remove_ads, "product_type") = ProductTypeIAP::PackWeekend;
		// The shown texts are patterns, but the dismissed texts are compared exactly, so "*" would
		// not work there. An empty text means that the popup adds no data.
		const struct {
			PopupBase* popup;
			const char* shown;
			const char* dismissed;
		} POPUPS[] = {
		    {make_piece<PopupCurrencyPremiumSubscriptionCollect>(), "DayNumber=0 IsExpired=True Remaining=#*",
		     ""},
		    {make_piece<PopupProductCoupon>(), "OfferDisplayed=Invalid", ""},
		    {make_piece<PopupProfitBoost>(), "Activated=False OfferDisplayed=2.0 IsVideo=Video", ""},
		    {make_piece<PopupProfitBoostProduct>(), "OfferDisplayed=Invalid",
		     "Declined=False ProductType=PackStarter"},
		    {make_piece<PopupProductPack>(), "OfferDisplayed=PackStarter",
		     "Declined=False ProductType=PackStarter"},
		    {remove_ads, "OfferDisplayed=PackWeekend", "Declined=False ProductType=PackStarter"},
		    {make_piece<PopupRateUs>(), "Placement= ViewCount=#0", "Placement="},
		    {make_piece<PopupNotEnoughCurrencySoft>(), "", "Declined=False OfferDisplayed=()"},
		    {make_piece<PopupWelcomeBack>(), "", "OfferDisplayed=Invalid"},
		};
		open_store();
		HabitatManager::acquire_habitat(HabitatType::DesertCactus);
		reach_level(15);
		// Has to precede the loop: the data is built from the state at that moment, not from when
		// the pieces were made. For example, remove_ads shows its own PackWeekend, but its
		// dismissal reports this active pack, PackStarter.
		ProductManager::set_active_product_pack(
		    ProductManager::get<ProductPack>(ProductTypeIAP::PackStarter));
		for (const auto& each : POPUPS) {
			const std::string shown = describe(MetricData().append_popup_show_data(each.popup));
			CHECK_MESSAGE(matches(shown, each.shown), shown);
			CHECK(describe(MetricData().append_popup_dismiss_data(each.popup)) == each.dismissed);
		}
		CHECK(matches(describe(MetricData().append_screen_show_data(make_piece<ScreenVIP>())),
		              "IsExpired=True VIPLevel=#0 SecondsRemaining=*"));
		CHECK(describe(MetricData().append_screen_dismiss_data(make_piece<ScreenShop>())) ==
		      "IsSale=False OfferDisplayed=Invalid");

		const auto ui = [](const ValidationBehavior* source) {
			return describe(MetricData().append_ui_data(source));
		};
		CHECK(matches(ui(nullptr), HABITAT));
		// The popup is not what the player sees, so the visible screen stays the main source and
		// the popup's own offer goes into AuxSource.
		CHECK(matches(ui(remove_ads), HABITAT + " AuxSource={OfferDisplayed:PackWeekend}"));
		PopupManager::show<PopupNoInternet>({UISource::DebugMenu});
		const std::string popup = "PopupName=PopupNoInternet ShowSource=DebugMenu";
		// wait_for() must run first, as it lets the popup appear. From then on the popup replaces
		// the screen as the visible source, even when the screen itself is passed. A null source
		// now adds an empty AuxSource, which it did not do while just the screen was visible.
		CHECK(ui(wait_for<PopupNoInternet>()) == popup);
		CHECK(ui(ScreenManager::get_active()) == popup);
		CHECK(ui(nullptr) == popup + " AuxSource={}");
	});
}

TEST_CASE("analytics: data can be built for single objects, and null objects add none")
{
	play_recorded([] {
		// One object collects the results of all these calls, so a single key from any of them
		// would show up in the comparison with the empty text. The default candy box type counts
		// as nothing too, whereas VideoUpgrade below adds a key.
		MetricData nothing;
		nothing.append_animal_data(Ptr<Animal>())
		    .append_animal_data(AnimalType::Invalid)
		    .append_egg_data(EggType::Invalid);
		nothing.append_egg_data(Ptr<EggDefinition>())
		    .append_candy_box_data(nullptr)
		    .append_reward_data(nullptr);
		nothing.append_candy_box_type(CandyBoxType::Default).append_popup_show_data(nullptr);
		nothing.append_currency_data(CurrencyType::Treat, CurrencyStatisticType::All); // never acquired
		CHECK(describe(nothing) == "");
		CHECK(MetricData::build_reward_data(Rewards()).is_nothing());

		const std::string tiger = describe(MetricData().append_animal_data(AnimalType::Tiger));
		CHECK(matches(tiger, "AnimalCategory=* AnimalType=Tiger"));
		// The type and the definition must lead to the same text, so callers may use whichever
		// they have.
		CHECK(describe(MetricData().append_animal_data(AnimalManager::get_definition(AnimalType::Tiger))) ==
		      tiger);
		const Ptr<CandyBox> box =
		    CandyManager::create_candy_box(CandyManager::get_definition(3), CandySource::Tutorial);
		CHECK(
		    describe(
		        MetricData().append_candy_box_type(CandyBoxType::VideoUpgrade).append_candy_box_data(box)) ==
		    "CandyBoxType=VideoUpgrade CandyLevel=#3 CandySource=Tutorial");

		engine::ValueList queue;
		// A count of 0 adds no entry and a count of 2 adds one, so the queue ends with a single
		// entry. REQUIRE stops the test before queue[0] is read if that fails.
		for (const int32_t count : {0, 2})
			MetricData::append_candy_queue_entry(queue, CandyType::Default, 4, count);
		REQUIRE(queue.size() == 1);
		CHECK(describe(queue[0].get_or(engine::ValueMap())) == "CandyLevel=#4 Count=#2 CandyType=Default");
		const engine::ValueList habitats = MetricData::build_habitats_data();
		CHECK(matches(describe(habitats.at(0).get_or(engine::ValueMap())),
		              "HabitatType=GrasslandMeadow IsAcquired=True NumSocketsAcquired=#*"));
		// A habitat that is not acquired has no number of sockets. Comparing the map itself also
		// proves that IsAcquired is a boolean, which the text from describe() would not show.
		CHECK(habitats.at(1) == engine::ValueMap{{"HabitatType", "DesertCactus"}, {"IsAcquired", false}});
	});
}
