#include "app/app.h"
#include "engine/main_loop.h"

int main() { return eng_win_main(app_setup); }
