/*
 * Gathers the translated wording for routines into one plain object, so that functions outside
 * React can put rules, clocks and events into words without calling a hook. The hook reads the
 * translations and the language, and hands both to a builder that uses no hooks itself. Texts
 * without values are translated while the object is built; those with values are functions that
 * translate when they are called. Each call builds a new object.
 */
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import type { RuleCopy } from "./cronWords.ts"
import type { EventCopy, MomentCopy, ZoneCopy } from "./routineWords.ts"

export interface RoutinesCopy {
  readonly rule: RuleCopy
  readonly detail: ZoneCopy & MomentCopy
  readonly event: EventCopy
}

export const useRoutinesCopy = (): RoutinesCopy =>
  toRoutinesCopy(useTranslations("Bots.routines"), useLocale())

export function toRoutinesCopy(
  t: ReturnType<typeof useTranslations<"Bots.routines">>,
  locale: string
): RoutinesCopy {
  return {
    rule: {
      locale,
      timeZone: undefined,
      // Whatever unit isn't "h" is worded as minutes: a count of 2 with "h" takes
      // `rule.every_hours`.
      every: (count, unit) =>
        t(unit === "h" ? "rule.every_hours" : "rule.every_minutes", { count }),
      daily: t("rule.daily"),
      weekdays: t("rule.weekdays"),
      weekly: (days) => t("rule.weekly", { days }),
      monthly: (months, days) => t("rule.monthly", { months, days }),
      ordinal: (day) => t("rule.ordinal", { day }),
      at: (days, times) => t("rule.at", { days, times })
    },
    detail: {
      locale,
      utc: t("detail.utc"),
      utcOffset: (offset) => t("detail.utc_offset", { offset }),
      cityTime: (city) => t("detail.city_time", { city }),
      byClock: (rule, clock) => t("detail.by_clock", { rule, clock }),
      todayAt: (time) => t("detail.today_at", { time }),
      tomorrowAt: (time) => t("detail.tomorrow_at", { time }),
      yesterdayAt: (time) => t("detail.yesterday_at", { time }),
      onAt: (date, time) => t("detail.on_at", { date, time })
    },
    event: {
      known: {
        "github check_run.failed": t("event.github_check_run_failed"),
        "github pull_request.opened": t("event.github_pull_request_opened"),
        "github issue.opened": t("event.github_issue_opened"),
        "gmail message.received": t("event.gmail_message_received"),
        "calendar event.started": t("event.calendar_event_started"),
        "slack message.posted": t("event.slack_message_posted")
      },
      // Takes the event and its app as values, where the known ones above have a fixed sentence
      // each.
      other: (event, app) => t("event.other", { event, app })
    }
  }
}
