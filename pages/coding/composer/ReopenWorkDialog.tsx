/*
 * Renders nothing and acts when the kept goals, the kept loops and the session state have all
 * loaded. A kept goal comes first, and a kept loop is looked at only if no goal dialog was opened.
 * What the session does not have yet goes back to its controls with the entered values. What it
 * already has is forgotten instead, and the words it began with are taken out of the composer.
 */
import { useEffect, useEffectEvent } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { useAuthenticatedSession } from "../../service/account/index.ts"
import { useIsLoaded } from "../../service/kept/index.ts"
import { useChatInput } from "../../talk/composer/index.ts"
import { keptGoals, useSessionGoalControls } from "../goals/index.ts"
import { keptLoops, type KeptLoop, readSchedule, useSessionLoopControls } from "../loops/index.ts"
import { useCodeSession } from "../session/index.ts"
import { readCommandWords, type CommandId } from "./commands.ts"
import { dropWords, readWords } from "./useWorkCommands.ts"

interface ReopenWorkDialogProps {
  readonly session: CodeSession
}

/** Opens the dialog of a goal or a loop again that was open when the app ended, with what was entered. */
export function ReopenWorkDialog({ session }: ReopenWorkDialogProps) {
  const { state } = useCodeSession()
  const input = useChatInput()
  const goals = useSessionGoalControls()
  const loops = useSessionLoopControls()
  const account = useAuthenticatedSession().session
  const enteredGoals = keptGoals(account)
  const enteredLoops = keptLoops(account)

  /** The composer had its words back with its draft. */
  const dropBegun = (command: CommandId, begunWith: string): void => {
    const words = readWords(input.current)
    // The words count with or without their command: "ship it" matches both "ship it" and "/goal
    // ship it". Other text stays, as it was written for something else.
    if ([words, readCommandWords(command, words)].includes(begunWith)) {
      dropWords(input.current, words)
    }
  }
  const reopen = useEffectEvent(() => {
    const goal = enteredGoals.read(session.id)
    if (goal) {
      const onStarted = (): void => dropBegun("goal", goal.begunWith)
      // The app ended before it heard of that.
      const isSet = !goal.isEdit && state?.goal?.objective === goal.entered.objective.trim()
      if (!isSet) {
        goals?.openKept(goal, onStarted)
        return
      }
      enteredGoals.forget(session.id)
      onStarted()
    }
    const loop = enteredLoops.read(session.id)
    if (!loop) return
    const { loopId, begunWith, entered } = loop
    const onClose = (isCreated: boolean): void => {
      if (isCreated) dropBegun("loop", begunWith)
    }
    const edited = session.loops.find(({ id }) => id === loopId)
    // A loop that is still in the session is edited under its id. Otherwise the entry counts as a
    // new loop, unless one with the same values exists.
    if (edited) loops?.openEdit(edited, entered)
    else if (!isBegun(session, loop)) loops?.openNew({ prompt: begunWith, onClose, entered })
    else {
      enteredLoops.forget(session.id)
      onClose(true)
    }
  })
  const hasGoals = useIsLoaded(enteredGoals)
  const isReady = useIsLoaded(enteredLoops) && hasGoals && state !== null
  // The effect event reads the latest session and state, so that their later changes do not open a
  // dialog again.
  useEffect(() => {
    if (isReady) reopen()
  }, [isReady])
  return null
}

/**
 * The same prompt on another interval or cron is a different loop.
 */
function isBegun({ loops }: CodeSession, { entered }: KeptLoop): boolean {
  const schedule = readSchedule(entered.schedule)
  return loops.some(
    ({ prompt, intervalSeconds, cron }) =>
      prompt === entered.prompt.trim() &&
      intervalSeconds === schedule?.intervalSeconds &&
      cron === schedule.cron
  )
}
