/*
 * Checks the wording of ages, rules, routines and clocks against the real English texts, and one
 * schedule against the Arabic ones too. The translators are made without React and go through
 * toDatesCopy and toRoutinesCopy, the same builders that take the page's texts. A fixed moment and
 * explicit time zones keep the results independent of the machine and the day of the run.
 */
import { createTranslator } from "use-intl/core"
import { describe, expect, it } from "vitest"
import type { BotSchedule, BotTrigger } from "#shared/records/bots/BotState.ts"
import { formatAge, formatAgePhrase, formatWhen } from "./ages/ages.ts"
import { toDatesCopy } from "./ages/useDatesCopy.ts"
import arabicTexts from "./ar.json" with { type: "json" }
import texts from "./en.json" with { type: "json" }
import { cronLineOf } from "./routines/cron.ts"
import { cronWords } from "./routines/cronWords.ts"
import {
  formatMoment,
  routineDescription,
  toRoutines,
  triggerEventText,
  zonePlace
} from "./routines/routineWords.ts"
import { scheduleText } from "./routines/scheduleText.ts"
import { toRoutinesCopy } from "./routines/useRoutinesCopy.ts"

const say = <const Namespace extends "Bots.dates" | "Bots.routines">(namespace: Namespace) =>
  createTranslator({ locale: "en", messages: texts, namespace })
/**
 * The cast to never fits any parameter type, so the compiler doesn't compare this translator with
 * the one that useTranslations returns.
 */
const copy = toDatesCopy(say("Bots.dates") as never, { locale: "en", timeZone: "UTC" })
const routines = toRoutinesCopy(say("Bots.routines") as never, "en")

/** A Wednesday. */
const now = Date.parse("2026-05-06T09:00:00Z")
const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

describe("ages", () => {
  // The rows sit on the edges of the steps. 59,999 ms is one short of a minute, and an hour in the
  // future counts as now. Twelve hours before Wednesday 9:00 is Tuesday 21:00, the first age here
  // to read "yesterday". Seven days back is a Wednesday again, so it needs a date.
  it.each([
    [59_999, "now", "just now"],
    [-hour, "now", "just now"],
    [minute, "1 min", "1 minute ago"],
    // Across midnight it still counts in hours, and so it does on the same day.
    [11 * hour + 59 * minute, "11 h", "11 hours ago"],
    [12 * hour, "Tue", "yesterday"],
    [2 * day, "Mon", "on Monday"],
    [7 * day, "Apr 29", "on Apr 29"],
    [200 * day, "Oct 18", "on Oct 18, 2025"]
  ])("says %i ms as %j and %j", (elapsed, short, phrase) => {
    expect([
      formatAge(now - elapsed, now, copy),
      formatAgePhrase(now - elapsed, now, copy)
    ]).toEqual([short, phrase])
  })

  // A positive distance lies ahead. Six days is the first whole number of days that gets a date,
  // since the limit itself is excluded.
  it.each([
    [hour, "10:00"],
    [5 * day, "Mon 09:00"],
    [-5 * day, "Fri 09:00"],
    [6 * day, "May 12"]
  ])("says a moment %i ms away as %j", (away, words) => {
    expect(formatWhen(now + away, now, copy)).toBe(words)
  })
})

it.each([
  ["0 */2 * * *", "every 2 hours"],
  ["*/15 * * * *", "every 15 minutes"],
  ["5 * * * *", "every hour"],
  ["30 9 * * 1-5", "on weekdays at 9:30"],
  ["0 9 * * 0,6", "on Sat and Sun at 9:00"],
  ["0 9 * * 7", "on Sunday at 9:00"],
  ["0 9 1,15 * *", "every month on the 1st and 15th at 9:00"],
  ["0 9 1 */3 *", "every 3 months on the 1st at 9:00"],
  ["daily 07:05", "every day at 7:05"],
  ["daily 7:05", undefined],
  ["0 9 1 * 1", undefined],
  ["5-1 9 * * *", undefined],
  ["*/0 9 * * *", undefined],
  ["*/2/3 9 * * *", undefined],
  ["61 9 * * *", undefined],
  ["*/7 9 * * *", undefined]
])("says the rule %j as %j", (rule, words) => {
  const line = cronLineOf(rule.split(" "))
  expect(line ? cronWords(line, routines.rule)?.text : undefined).toBe(words)
})

it("puts what comes next first, and paused routines last", () => {
  const routine = { threadId: "t", title: "Prices", does: "Prices: write them down." }
  // The casts let these objects carry only the fields that the test needs.
  const schedule = (id: string, nextRunAt: number | null, paused = false) =>
    ({ ...routine, id, nextRunAt, paused }) as BotSchedule
  const trigger = (id: string, lastFiredAt: number | null) =>
    ({ ...routine, id, lastFiredAt, paused: false }) as BotTrigger
  // The paused schedule has the earliest run of all, so its last place shows that the pause
  // outweighs the time.
  const sorted = toRoutines(
    [
      schedule("paused", 1, true),
      schedule("never", null),
      schedule("late", 9),
      schedule("soon", 3)
    ],
    [trigger("quiet", null), trigger("old", 1), trigger("new", 2)]
  )
  expect(sorted.map(({ summary }) => summary.id)).toEqual([
    "soon",
    "late",
    "never",
    "new",
    "old",
    "quiet",
    "paused"
  ])
  // The title and its colon are cut from the front, then the first letter is raised; the full stop
  // stays.
  expect(routineDescription(sorted[0]!)).toBe("Write them down.")
})

it("names the clock of a schedule that goes by another one, as the language sets its signs", () => {
  const arabic = createTranslator({
    locale: "ar",
    messages: arabicTexts,
    namespace: "Bots.routines"
  })
  // The rule keeps its own hour in both languages. Only the place is added, and it goes away
  // below, where the reader's zone is the schedule's own.
  const schedule = { rule: "daily 09:00", timeZone: "Africa/Cairo" }
  const inEach = [routines, toRoutinesCopy(arabic, "ar")]
  expect(inEach.map((copy) => scheduleText(schedule, "Europe/Berlin", copy))).toEqual([
    "every day at 9:00, Cairo time",
    "كل يوم الساعة 9:00، بتوقيت Cairo"
  ])
  expect(scheduleText(schedule, "Africa/Cairo", routines)).toBe("every day at 9:00")
})

it("names clocks, moments and events", () => {
  const { detail, event } = routines
  // Etc/GMT+5 lies five hours behind UTC, hence the minus sign. The no-break space keeps the
  // city's name on one line.
  expect(
    ["Etc/UTC", "Etc/GMT+5", "Etc/GMT-3", "America/New_York"].map((zone) => zonePlace(zone, detail))
  ).toEqual(["UTC", "UTC \u22125", "UTC +3", "New\u00a0York time"])
  // There the day has only just begun.
  const at = Date.parse("2026-05-05T22:30:00Z")
  // Stockholm is two hours ahead in May, so 22:30 UTC on the 5th is 00:30 on the 6th, the same day
  // as now.
  expect(formatMoment(at, now, "Europe/Stockholm", detail)).toBe("today at 00:30")
  expect(formatMoment(now + 300 * day, now, "UTC", detail)).toBe("on Tue Mar 2, 2027 at 09:00")
  expect(triggerEventText("github", "check_run.failed", event)).toBe("A check has failed at GitHub")
  // An event without a text of its own falls back to its type with blanks for underscores, and its
  // source without the prefix.
  expect(triggerEventText("custom:till", "sale_made", event)).toBe("sale made in till")
})
