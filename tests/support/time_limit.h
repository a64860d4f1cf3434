#pragma once

// Gives the current case its whole time again, if the test runner limits it. Each start of the game calls
// this, so that a series of short games is not taken for a hang on a busy machine.
void restart_time_limit();
