/** From blue for 0 over green to red for 1. */
export function heatmapColor(t: number): string {
  const place = 4 * Math.min(1, Math.max(0, t))
  // At 1 `place` is 4, beyond the last quarter, so it stays in quarter 3 with `rising` at 1, which
  // is pure red.
  const quarter = Math.min(3, Math.floor(place))
  const rising = place - quarter
  const channels = [
    [0, rising, 1],
    [0, 1, 1 - rising],
    [rising, 1, 0],
    [1, 1 - rising, 0]
  ][quarter]!
  const digits = channels.map((channel) =>
    Math.round(channel * 255)
      .toString(16)
      .padStart(2, "0")
  )
  return `#${digits.join("")}`
}
