import { useFormatter } from "../../base/i18n/index.ts"

const dayMs = 24 * 60 * 60 * 1000

/** Says when a run is or was: near ones by the day of the week, others by their date. */
export function useRunTime(): (time: Date) => string {
  const format = useFormatter()
  return (time) => {
    const isNear = Math.abs(time.getTime() - Date.now()) < 6 * dayMs
    return format.dateTime(time, {
      ...(isNear ? { weekday: "short" } : { day: "numeric", month: "short", year: "numeric" }),
      hour: "numeric",
      minute: "2-digit"
    })
  }
}
