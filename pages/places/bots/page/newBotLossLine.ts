import type { BotState } from "#shared/records/bots/BotState.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"

/** What a bot had before it ended. */
export interface BotBelongings {
  readonly threads: number
  readonly schedules: number
  readonly triggers: number
}

export const belongingsOf = ({
  threads,
  schedules,
  triggers
}: Pick<BotState, "threads" | "schedules" | "triggers">): BotBelongings => ({
  threads: threads.length,
  schedules: schedules.length,
  triggers: triggers.length
})

/** What its user loses by starting it again. `had` is null where nobody knows. */
export function newBotLossLine(
  had: BotBelongings | null,
  t: ReturnType<typeof useTranslations<"Bots.page">>
): string | null {
  if (!had) return t("loss.unknown")
  const { threads } = had
  const routines = had.schedules + had.triggers
  if (threads > 0 && routines > 0) return t("loss.both", { threads, routines })
  if (threads > 0) return t("loss.threads", { threads })
  return routines > 0 ? t("loss.routines", { routines }) : null
}
