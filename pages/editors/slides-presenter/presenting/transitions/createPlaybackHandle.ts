/**
 * Steers a group of animations through one handle, passing each call on to all of them. The
 * outcome is "finished" once every animation has ended, and "cancelled" as soon as one is
 * cancelled.
 */
export interface PlaybackHandle {
  readonly durationMs: number
  /** Resolves once. */
  readonly finished: Promise<"finished" | "cancelled">
  /** Stops there. */
  readonly seek: (timeMs: number) => void
  readonly finish: () => void
  readonly cancel: () => void
}

/** Animations that run together, as one. */
export function createPlaybackHandle(
  animations: readonly Animation[],
  durationMs: number
): PlaybackHandle {
  return {
    durationMs,
    finished: Promise.all(animations.map(({ finished }) => finished)).then(
      () => "finished",
      () => "cancelled"
    ),
    seek: (timeMs) => {
      for (const animation of animations) {
        animation.pause()
        // Times outside the playback are clamped: with 500 ms, seeking 700 lands on 500.
        animation.currentTime = Math.min(Math.max(timeMs, 0), durationMs)
      }
    },
    finish: () => {
      for (const animation of animations) animation.finish()
    },
    cancel: () => {
      for (const animation of animations) animation.cancel()
    }
  }
}
