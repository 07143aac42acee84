const SECOND_MS = 1000
const MINUTE_MS = 60 * SECOND_MS

export const RECORDING_FLOW = {
  DURATION_INTERVAL_MS: SECOND_MS,
  AUDIO_LEVELS_INTERVAL_MS: 100,
  CHECKPOINT_INTERVAL_MS: 10 * SECOND_MS,
  /** How long a session that ends waits for a meeting that has just ended. */
  RECORDING_END_QUIT_TIMEOUT_MS: 25 * SECOND_MS
} as const

export const MAX_RECORDING_DURATION = {
  MS: 5 * 60 * MINUTE_MS,
  STOP_LEAD_MS: MINUTE_MS,
  WARNING_BEFORE_STOP_MS: 10 * MINUTE_MS
} as const

export const MEETING_END = {
  /** Calls that end sooner were mostly another person's mistake, or a dropped line. */
  MIN_OTHERS_SPEAKING_MS: 2 * MINUTE_MS,
  CALENDAR_END_WINDOW_MS: 5 * MINUTE_MS
} as const
