/** In milliseconds: after three times as long, a twentieth of the way is left. */
const PACE = 55
/** In milliseconds: a frame that comes late must not swallow the way. */
const LONGEST_FRAME = 34

/**
 * The next scroll offset on the way to `top`, which may move in the meantime: quick at first, then ever
 * slower. From far away only the last screen is seen.
 */
export function stepTowards(viewport: HTMLElement, top: number, elapsedMs: number): number {
  if (matchMedia("(prefers-reduced-motion: reduce)").matches) return top
  const { scrollTop, clientHeight } = viewport
  const distance = Math.max(-clientHeight, Math.min(clientHeight, top - scrollTop))
  const rest = distance * Math.exp(-Math.min(elapsedMs, LONGEST_FRAME) / PACE)
  // Offsets are whole pixels: less than one would not move at all.
  return Math.abs(distance - rest) < 1 ? top - distance + Math.sign(distance) : top - rest
}
