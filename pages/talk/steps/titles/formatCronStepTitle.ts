/*
 * Words the title of a step that deals with scheduled prompts. Scheduling names the prompt and its
 * rhythm, either as an interval in words or as the cron expression; other actions name the loop by
 * its id. What comes back is a function that waits for the translator, while the interval is
 * already formatted for the locale.
 */
import { formatUnit } from "../../../base/design-system/index.ts"
import type { HarnessStepOf } from "../HarnessStep.ts"
import type { TranslatedString } from "../TranslatedString.ts"
import { joinLines } from "./joinLines.ts"

export function formatCronStepTitle(
  { action, state, schedule, prompt = "", loopId = "" }: HarnessStepOf<"cron">,
  locale: string
): TranslatedString {
  if (action !== "schedule") {
    return (t) => t(`Code.session.thread.cron.${action}`, { state, loopId })
  }
  const title = getTitleLine(prompt)
  if (schedule?.type === "interval") {
    const interval = formatCronInterval(schedule.seconds, locale)
    return (t) =>
      t("Code.session.thread.cron.schedule_interval", { interval, prompt: title, state })
  }
  // A missing schedule also ends up here, with an empty expression.
  const cron = schedule?.expression ?? ""
  return (t) => t("Code.session.thread.cron.schedule_cron", { cron, prompt: title, state })
}

const getTitleLine = (prompt: string): string => joinLines(prompt.trim().split("\n", 1)[0] ?? "")

const CRON_INTERVAL_SECONDS = { unit: "second", seconds: 1 } as const
/**
 * From large to small, as the first unit that divides the interval wins.
 */
const CRON_INTERVAL_UNITS = [
  { unit: "day", seconds: 86_400 },
  { unit: "hour", seconds: 3600 },
  { unit: "minute", seconds: 60 }
] as const

/** In the largest unit that fits without a rest: "2 hours", "90 seconds". */
export function formatCronInterval(seconds: number, locale: string): string {
  // 5400 seconds are no whole number of hours, so they become 90 minutes. 90 seconds fit none of
  // the units and stay seconds. 0 is divisible by each and gives 0 days.
  const { unit, seconds: length } =
    CRON_INTERVAL_UNITS.find((unit) => seconds % unit.seconds === 0) ?? CRON_INTERVAL_SECONDS
  return formatUnit(seconds / length, unit, locale, "long")
}
