/** Two digits are finer than any screen shows. */
export function formatNumber(value: number): string {
  const rounded = Math.round(value * 100) / 100
  // Also turns what is no number, and minus zero, into something that SVG reads.
  return Number.isFinite(rounded) && rounded !== 0 ? String(rounded) : "0"
}
