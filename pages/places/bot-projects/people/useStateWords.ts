/*
 * Supplies the translated words for stateViews.ts, with the waiting phrase worded for a count of
 * 1.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import type { StateWords } from "./stateViews.ts"

export function useStateWords(): StateWords {
  const t = useTranslations("Bots.room.lead")
  return {
    working: t("working"),
    waiting: t("waiting", { count: 1 }),
    asleep: t("asleep"),
    quiet: t("quiet")
  }
}
