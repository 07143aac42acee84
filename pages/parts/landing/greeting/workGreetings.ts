/** Of the texts of the work landing, the one for the time of day. */
export function getWorkGreetingTitleKey(date: Date) {
  return `work_landing.${getTimeOfDay(date)}` as const
}

/** The same for a user whose first name is known. */
export function getWorkGreetingTitleWithNameKey(date: Date) {
  return `work_landing.${getTimeOfDay(date)}_user` as const
}

export function getTimeOfDay(date: Date): "morning" | "afternoon" | "evening" | "night" {
  const hour = date.getHours()
  if (hour < 5) return "night"
  if (hour < 12) return "morning"
  return hour < 18 ? "afternoon" : "evening"
}
