/** How long the screen of a closed terminal waits for its tab to be opened again. */
export const TERMINAL_DISPOSE_GRACE_MS = 5000
/** The shell waits a little longer, so that no screen comes back without it. */
export const SHELL_CLOSE_GRACE_MS = TERMINAL_DISPOSE_GRACE_MS + 1000
