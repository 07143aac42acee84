/**
 * Tells in each frame how much of the time has passed, from 0 to 1. Under reduced motion all of it has
 * passed at once. The returned function stops it.
 */
export function runFrames(durationMs: number, onFrame: (fraction: number) => void): () => void {
  const isInstant = durationMs <= 0 || matchMedia("(prefers-reduced-motion: reduce)").matches
  let start: number | undefined
  const draw = (now: number) => {
    start ??= now
    const fraction = isInstant ? 1 : Math.min(1, (now - start) / durationMs)
    if (fraction < 1) frame = requestAnimationFrame(draw)
    onFrame(fraction)
  }
  let frame = requestAnimationFrame(draw)
  return () => cancelAnimationFrame(frame)
}
