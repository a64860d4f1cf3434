// What answers in place of the Facebook module, which is not installed.
#include "platform/facebook/facebook_module.h"

namespace platform {

namespace {

// Each override replies before it returns, with NOT_INSTALLED as the error and empty results, so
// the caller's state must be ready for the callback before the call. The methods not overridden,
// such as load_friends(), keep the interface's empty bodies and never reply.
class AbsentFacebookModule : public FacebookModule {
	void login(const std::vector<std::string>&, Reply<Login> reply) override
	{
		reply({NOT_INSTALLED, {}, {}});
	}
	void load_picture(const std::string&, Reply<Picture> reply) override { reply({NOT_INSTALLED, {}}); }
	void send_app_request(const AppRequest&, Reply<Sent> reply) override { reply({NOT_INSTALLED, {}, {}}); }
	void show_app_invite(const AppRequest&, Reply<Sent> reply) override { reply({NOT_INSTALLED, {}, {}}); }
	void post_to_feed(const engine::ValueMap&, Reply<std::string> reply) override { reply(NOT_INSTALLED); }
};

} // namespace

std::unique_ptr<FacebookModule> FacebookModule::make_desktop()
{
	return std::make_unique<AbsentFacebookModule>();
}

} // namespace platform
