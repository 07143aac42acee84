/** Such as "00:59", and "01:00:00" from an hour on. */
export function formatTime(ms: number): string {
  const seconds = Math.floor(ms / 1000)
  const hours = Math.floor(seconds / 3600)
  const parts = [Math.floor(seconds / 60) % 60, seconds % 60]
  return [...(hours > 0 ? [hours] : []), ...parts]
    .map((part) => String(part).padStart(2, "0"))
    .join(":")
}
