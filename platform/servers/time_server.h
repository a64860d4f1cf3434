// A time server inside the process, so that a machine without a network still counts as connected.
#pragma once

namespace platform {

// The host name and address of the stand-in. Looking it up never touches the real network.
inline constexpr const char* TIME_SERVER_STAND_IN = "time.stand-in";

// Wraps the engine's network: every host lookup gets the stand-in as its last address, also when the real
// lookup fails or is slow. The stand-in answers NTP requests from the device's clock.
// engine::Network::replace() switches it off again.
void use_time_server_stand_in();

} // namespace platform
