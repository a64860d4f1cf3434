#pragma once

int failed_checks(); // number of failed checks in the current test
