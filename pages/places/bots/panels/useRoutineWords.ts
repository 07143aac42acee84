/*
 * Gives a function that puts a routine's time into translated words, as seen from the given now.
 */
import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { routineWhen, useDatesCopy, type Routine } from "../../../parts/schedules/index.ts"

/** When a routine runs next, or ran last, in a few words. */
export function useRoutineWhen(now: number): (routine: Routine) => string | null {
  const t = useTranslations("Bots.panels")
  const dates = useDatesCopy()
  // What is memoized is the function: it stays the same until now, the dates copy or the
  // translations change.
  return useMemo(
    () => (routine) => {
      const when = routineWhen(routine, now, dates)
      switch (when?.kind) {
        case "paused":
          return t("paused")
        case "next":
          return t("next", { at: when.at })
        case "fired":
          return t("fired", { age: when.age })
        // Also reached when routineWhen gives null.
        default:
          return null
      }
    },
    [now, dates, t]
  )
}
