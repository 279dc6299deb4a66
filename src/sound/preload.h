// Loads lists of effects into the table, one list after the other, each on a thread. sound.h has the requests.
#pragma once

// When a list's thread has finished, starts the next list, or else the request that had to wait.
void snd_preload_poll();

// Waits for the thread and forgets all requests.
void snd_preload_close();
