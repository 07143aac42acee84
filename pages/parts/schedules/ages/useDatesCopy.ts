/*
 * Gathers the translated words, the locale and the time zone into the one object that the age
 * functions take. The hook reads them from React, while toDatesCopy only combines what it is
 * given, so it also works outside a component.
 */
import { useLocale, useTimeZone, useTranslations } from "../../../base/i18n/index.ts"
import type { DatesCopy } from "./ages.ts"
import type { TimeStyle } from "./formatsOf.ts"

export function useDatesCopy(): DatesCopy {
  const style = { locale: useLocale(), timeZone: useTimeZone() }
  return toDatesCopy(useTranslations("Bots.dates"), style)
}

export const toDatesCopy = (
  t: ReturnType<typeof useTranslations<"Bots.dates">>,
  style: TimeStyle
): DatesCopy => ({
  ...style,
  justNow: t("just_now"),
  minutesAgo: (count) => t("minutes_ago", { count }),
  hoursAgo: (count) => t("hours_ago", { count }),
  yesterday: t("yesterday"),
  onWeekday: (day) => t("on_weekday", { day }),
  onDate: (day) => t("on_date", { day }),
  now: t("now"),
  minutes: (count) => t("minutes", { count }),
  hours: (count) => t("hours", { count })
})
