/**
 * How much output an emulator draws before it says so again. Saying it after each letter would make
 * typing slower, and after too much the shell would wait.
 */
export const DRAWN_STEP_CHARS = 8 * 1024
