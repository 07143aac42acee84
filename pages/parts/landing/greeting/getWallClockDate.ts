/** A date that shows here what a clock in the time zone showed at that moment. */
export function getWallClockDate(epochMs: number, timeZone: string): Date {
  const format = new Intl.DateTimeFormat("en-US", {
    timeZone,
    year: "numeric",
    month: "numeric",
    day: "numeric",
    hour: "numeric",
    minute: "numeric",
    // Midnight is hour 0.
    hourCycle: "h23"
  })
  const parts = new Map(format.formatToParts(epochMs).map(({ type, value }) => [type, +value]))
  const read = (type: Intl.DateTimeFormatPartTypes): number => parts.get(type) ?? 0
  return new Date(read("year"), read("month") - 1, read("day"), read("hour"), read("minute"))
}
