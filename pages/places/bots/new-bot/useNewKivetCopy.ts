/*
 * Gathers the messages for failed hires in one object that stays the same until the translator
 * changes. Fixed texts are looked up when it is built, the others when they are called.
 */
import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"

/** What is said of a hire that did not work. */
export interface NewKivetCopy {
  readonly atCap: (maxKivets: number | null, chiefName: string) => string
  readonly updating: string
  readonly startFailed: (chiefName: string) => string
  readonly hireFailed: string
  readonly failed: string
}

export function useNewKivetCopy(): NewKivetCopy {
  const t = useTranslations("Bots.new_bot.failure")
  return useMemo(
    () => ({
      // Without a known cap there is no number to fill in, so another message is used.
      atCap: (maxKivets, chief) =>
        maxKivets === null ? t("at_unknown_cap") : t("at_cap", { count: maxKivets, chief }),
      updating: t("updating"),
      startFailed: (chief) => t("start_failed", { chief }),
      hireFailed: t("hire_failed"),
      failed: t("failed")
    }),
    [t]
  )
}
