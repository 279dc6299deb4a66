// The party services that a field script can ask for.
#pragma once

// Runs the one that the pending request names, if it names one.
void menu_svc_run_request();
