const WAKE_POLL_INTERVAL_MS = 5000
const WAKE_GAP_THRESHOLD_MS = 20_000
/** The browser lets the timers of a hidden page run once a minute. */
const WAKE_GAP_THRESHOLD_HIDDEN_MS = 150_000

/**
 * Calls back when the machine has slept: the page's clock then jumps between two ticks. Gives the
 * function that ends it.
 */
export function watchForWake(onWake: () => void): () => void {
  let lastTick = Date.now()
  const timer = setInterval(() => {
    const now = Date.now()
    const gap = now - lastTick
    lastTick = now
    const threshold = document.hidden ? WAKE_GAP_THRESHOLD_HIDDEN_MS : WAKE_GAP_THRESHOLD_MS
    if (gap >= threshold) onWake()
  }, WAKE_POLL_INTERVAL_MS)
  return () => clearInterval(timer)
}
