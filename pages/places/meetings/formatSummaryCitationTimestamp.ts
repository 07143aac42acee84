/** Such as "04:07", and "01:04:07" with hours. All times of one meeting have the same form. */
export function formatSummaryCitationTimestamp({
  seconds: atSeconds,
  shouldUseHours
}: {
  readonly seconds: number
  readonly shouldUseHours: boolean
}): string {
  const seconds = Math.max(0, Math.floor(atSeconds))
  const parts = [Math.floor(seconds / 60) % 60, seconds % 60]
  return [...(shouldUseHours ? [Math.floor(seconds / 3600)] : []), ...parts]
    .map((part) => String(part).padStart(2, "0"))
    .join(":")
}
