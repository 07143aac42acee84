/*
 * Lists a bot's routines and lets its user pause or resume them with an effect that shows at once.
 * A wish is kept in asked and laid over the bot's state until that state agrees or the call fails.
 * Both the wishes and the call to the service go by routineKey. A failure is kept for the view and
 * also told through tellOnceGone.
 */
import { useMemo, useState } from "react"
import type { BotState } from "#shared/records/bots/BotState.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useDadiVudClient, useDadiVudTRPC } from "../../../bots/procedures/index.ts"
import { toRoutines, type Routine } from "../../../parts/schedules/index.ts"
import { extractProcedureErrorDetails, queryClient } from "../../../service/query/index.ts"
import { useTellOnceGone } from "../page/useTellOnceGone.ts"
import { routineKey, routineTitle } from "./panelTargets.ts"

interface PauseFailure {
  readonly routine: Routine
  /**
   * What was asked for, not how the routine stands now.
   */
  readonly paused: boolean
  /** What the service has said, if it has. */
  readonly reason: unknown
}

/** As it will be once the service has it. */
export const withPaused = (routine: Routine, paused: boolean): Routine =>
  routine.kind === "schedule"
    ? { kind: "schedule", summary: { ...routine.summary, paused } }
    : { kind: "trigger", summary: { ...routine.summary, paused } }

export type BotWithRoutines = Pick<BotState, "schedules" | "triggers">

/** A bot's routines, with what its user has just paused. */
export function useRoutines(botId: string, { schedules, triggers }: BotWithRoutines) {
  const t = useTranslations("Bots.panels")
  const { routines: calls } = useDadiVudClient()
  const { threads } = useDadiVudTRPC()
  /** By key, until the bot's state says the same. */
  const [asked, setAsked] = useState<ReadonlyMap<string, boolean>>(new Map())
  // Only the last one; the next attempt clears it.
  const [failure, setFailure] = useState<PauseFailure | null>(null)
  const tellOnceGone = useTellOnceGone()
  const known = useMemo(() => toRoutines(schedules, triggers), [schedules, triggers])
  const routines = useMemo(
    () =>
      known.map((routine) => {
        // False is a wish as well, to resume, so only undefined means that nothing was asked.
        const paused = asked.get(routineKey(routine))
        return paused === undefined ? routine : withPaused(routine, paused)
      }),
    [known, asked]
  )
  // Compares with known, not with routines: those already carry the wish and would agree at once.
  const settled = known.filter(
    (routine) => asked.get(routineKey(routine)) === routine.summary.paused
  )
  // Sets state while rendering, which has to come to an end: once the keys are gone, asked gives
  // undefined for them, and that equals no paused flag.
  if (settled.length > 0) {
    const keys = new Set(settled.map(routineKey))
    setAsked(new Map([...asked].filter(([key]) => !keys.has(key))))
  }
  const pause = async (routine: Routine, paused: boolean): Promise<void> => {
    const key = routineKey(routine)
    setFailure(null)
    // Builds on the latest map, so that wishes for two routines in quick succession are both kept.
    setAsked((before) => new Map(before).set(key, paused))
    try {
      // Success leaves the wish in asked. Removed here, it would let the old flag show again until
      // the bot's state has caught up.
      await calls.pause.mutate({ botId, routine: key, paused })
      // For a page that only looks at the bot now and then.
      void queryClient.invalidateQueries(threads.state.queryFilter({ botId }))
    } catch (error) {
      // Undefined for an error without details, which leads to the general line.
      const reason = extractProcedureErrorDetails(error)?.reason
      // Without its wish, the routine shows again what the bot's state says.
      setAsked((before) => new Map([...before].filter(([other]) => other !== key)))
      const failed = { routine, paused, reason }
      setFailure(failed)
      const line = pauseFailedLine(failed, t)
      if (line !== null) tellOnceGone({ title: line })
    }
  }
  // The line is made anew while rendering, so it follows a change of language.
  return { routines, pause, failureLine: failure && pauseFailedLine(failure, t) }
}

/** Nothing for a routine whose thread is archived: it has gone, too. */
function pauseFailedLine(
  { routine, paused, reason }: PauseFailure,
  t: ReturnType<typeof useTranslations<"Bots.panels">>
): string | null {
  if (reason === "thread_archived") return null
  const title = routineTitle(routine)
  // A refused attempt to resume gives "resume_refused"; one that failed for another reason gives
  // "resume_failed".
  if (reason === "refused") return t(paused ? "pause_refused" : "resume_refused", { title })
  return t(paused ? "pause_failed" : "resume_failed", { title })
}
