/*
 * Gathers the user's locale and the translated words for today and yesterday in one object.
 */
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import type { DayLabels } from "./meetingTimes.ts"

export function useDayLabels(): DayLabels {
  const t = useTranslations("Meetings.list")
  return { locale: useLocale(), todayLabel: t("today"), yesterdayLabel: t("yesterday") }
}
