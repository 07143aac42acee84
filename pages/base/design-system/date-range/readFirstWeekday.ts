/**
 * Finds the weekday on which a locale's week begins: Monday where getWeekInfo is missing, with
 * Sunday's 7 turned into 0.
 */
interface WeekInfo {
  /** From 1 for Monday to 7. */
  readonly firstDay: number
}

/** From 0 for Sunday. */
export function readFirstWeekday(locale: string): 0 | 1 | 2 | 3 | 4 | 5 | 6 {
  const { getWeekInfo } = Intl.Locale.prototype as { getWeekInfo?: (this: Intl.Locale) => WeekInfo }
  const firstDay = getWeekInfo?.call(new Intl.Locale(locale)).firstDay ?? 1
  return (firstDay % 7) as 0
}
