#pragma once

int failed_checks(); // of the test that runs
