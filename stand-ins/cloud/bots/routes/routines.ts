/*
 * Pauses the routines of a bot and sets them going again. Schedules and triggers come through the
 * same handler, which tells them apart by the start of the routine's name. All checks come before
 * the write, so a refusal leaves the routine as it was.
 */
import type { BotContract } from "#shared/service/bots/botContract.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import { findNextRun } from "../../tasks/taskTimes.ts"
import type { Bots } from "../Bots.ts"
import { notThere, refuseFor } from "../refuse.ts"

/** Routines whose title says so go on whatever anybody wants. */
const mustGoOn = /\balways\b/i

export function routines(bots: Bots): GroupHandlers<BotContract["routines"]> {
  const { clock } = bots
  return {
    pause({ botId, routine, paused }) {
      // Splits at the first colon only, so "schedule:a:b" gives the kind "schedule" and the id
      // "a:b". The s flag lets the id contain line breaks.
      const [kind, id] = routine.split(/:(.*)/s)
      bots.change(botId, (bot) => {
        const { schedules, triggers } = bot.state
        const known = [...(kind === "schedule" ? schedules : triggers)].find((one) => one.id === id)
        if (!known) throw notThere("There is no such routine.")
        if (bot.thread(known.threadId)?.status === "archived") {
          throw refuseFor("thread_archived", "Its thread is archived.")
        }
        if (mustGoOn.test(known.title)) throw refuseFor("refused", "It has to go on.")
        bot.change(
          kind === "trigger"
            ? { triggers: changed(triggers, id!, () => ({ paused })) }
            : {
                schedules: changed(schedules, id!, ({ rule, timeZone }) => ({
                  paused,
                  // What was missed while it rested is not made up for.
                  nextRunAt: findNextRun({ type: "recurring", cron: rule, timeZone }, clock.now())
                }))
              }
        )
      })
    }
  }
}

/**
 * Lays the change over the entry with this id and leaves the others as they are. The change gets
 * the old entry, from which a schedule takes its rule and time zone to find its next run.
 */
const changed = <Routine extends { readonly id: string }>(
  routines: readonly Routine[],
  id: string,
  change: (routine: Routine) => Partial<Routine>
): Routine[] => routines.map((one) => (one.id === id ? { ...one, ...change(one) } : one))
