/*
 * Picks the time of day for a suggested task and turns a template's schedule into the form's. The
 * time comes from a hash of person and template, not from chance, so it needs no storing to stay
 * the same.
 */
import { hashText } from "#shared/helpers/values/hashText.ts"
import { toTime } from "../schedule/convertSchedule.ts"
import type { FormSchedule } from "../schedule/FormSchedule.ts"
import type { TemplateSchedule, TimeWindow } from "./templateDefinitions.ts"

export const SUGGESTED_TASK_SCHEDULE_INTERVAL_MINUTES = 15

interface SeededTime {
  readonly templateId: string
  /** Of a person: the tasks of all people must not begin at the same minute. */
  readonly seedKey: string
  readonly timeWindow: TimeWindow
}

/** The same for the same person and template. */
export function resolveSeededTime({ templateId, seedKey, timeWindow }: SeededTime): string {
  const { startHour, endHour } = timeWindow
  // Asked in the positive and then negated, so that NaN is refused as well. Equal hours pass and
  // leave a single slot.
  if (!(startHour >= 0 && startHour <= endHour && endHour < 24)) {
    throw new Error(`No day has the hours from ${startHour} to ${endHour}`)
  }
  const [start, end] = [startHour * 60, endHour * 60]
  // Both ends count: 8 to 10 gives 120 / 15 + 1 = 9 slots.
  const slots = Math.floor((end - start) / SUGGESTED_TASK_SCHEDULE_INTERVAL_MINUTES) + 1
  // Slot 0 is the start itself; slot 8 of 9 from 08:00 is 480 + 8 * 15 = 600 minutes, or 10:00.
  const slot = hashText(`${seedKey}:${templateId}`) % slots
  return formatMinutesAsTime(start + slot * SUGGESTED_TASK_SCHEDULE_INTERVAL_MINUTES)
}

export function resolveSuggestedTaskSchedule(
  schedule: TemplateSchedule,
  seed: Omit<SeededTime, "timeWindow">
): FormSchedule {
  const time = resolveSeededTime({ ...seed, timeWindow: schedule.timeWindow })
  // The days are copied, so the form never holds the definition's own list.
  return schedule.mode === "daily"
    ? { mode: "daily", time }
    : { mode: "weekly", time, daysOfWeek: [...schedule.daysOfWeek] }
}

const formatMinutesAsTime = (minutes: number): string =>
  toTime(Math.floor(minutes / 60), minutes % 60)
