import type { useTranslations } from "../../../base/i18n/index.ts"
import type { RoutineWhen } from "../../../parts/schedules/index.ts"

/** When a routine runs next, or ran last, in a few words. */
export function routineWhenWords(
  when: RoutineWhen,
  t: ReturnType<typeof useTranslations<"Bots.panels">>
): string {
  switch (when.kind) {
    case "next":
      return t("next", { at: when.at })
    case "fired":
      return t("fired", { age: when.age })
    default:
      return t(when.kind)
  }
}
