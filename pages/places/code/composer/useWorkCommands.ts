/*
 * Turns the composer's words into a goal or a loop, by two ways. `beginWork` takes a submitted
 * message that starts with a command and answers by a promise whether work has begun; the
 * functions in `run` take the words as they stand, without a command, and empty the composer
 * later, once the work exists. Both need a made session and the controls for goals and loops.
 */
import { useMemo } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import {
  useChatInput,
  type ChatInputHandle,
  type ChatInputRecord
} from "../../../talk/composer/index.ts"
import { goalObjectiveFromMessage } from "../goals/goalObjectiveFromMessage.ts"
import { useSessionGoalControls } from "../goals/SessionGoalProvider.tsx"
import { useSessionLoopControls } from "../loops/SessionLoopsProvider.tsx"
import { readCommandWords } from "./commands.ts"

/** "/goal" and "/loop": work that goes on by itself, in a session that is made. What else is written says what it is about. */
export function useWorkCommands(isMade: boolean) {
  const input = useChatInput()
  const goals = useSessionGoalControls()
  const loops = useSessionLoopControls()

  /** Null for any other message. What begins nothing stays in the composer. */
  const beginWork = useSivoStableCallback((record: ChatInputRecord): Promise<boolean> | null => {
    const text = goalObjectiveFromMessage(record)
    if (text === null || !goals || !loops || !isMade) return null
    // Null means another command or none, while an empty string is the command alone. That opens
    // the form; with words after it the goal starts directly.
    const objective = readCommandWords("goal", text)
    if (objective !== null) {
      // Settles when the goal's side calls back: true once started, false if the message is to be
      // restored.
      return new Promise((end) => {
        const begin = objective === "" ? goals.openNew : goals.start
        begin({
          values: { objective, tokenBudget: null, costBudgetUsd: null },
          restore: () => end(false),
          onStarted: () => end(true)
        })
      })
    }
    // Unlike a goal, a loop opens its form even when a prompt is given, and the promise takes its
    // answer from the closing of that form.
    const prompt = readCommandWords("loop", text)
    if (prompt === null) return null
    return new Promise((onClose) => loops.openNew({ prompt, onClose }))
  })

  /** Empties the composer once its words have become something else. */
  const takeWords = (): { readonly words: string; readonly drop: () => void } => {
    const words = readWords(input.current)
    return {
      words,
      // Reads the composer afresh, as time has passed since the form opened. If it held "tidy up"
      // then and holds "tidy up the docs" now, the words differ and stay.
      drop() {
        const composer = input.current
        if (words !== "" && readWords(composer) === words) composer?.setValues({ message: [] })
      }
    }
  }
  const runGoal = useSivoStableCallback(() => {
    const { words: objective, drop: onStarted } = takeWords()
    const values = { objective, tokenBudget: null, costBudgetUsd: null }
    // There is nothing to restore, because the composer keeps its words until the goal has
    // started.
    goals?.openNew({ values, restore: () => {}, onStarted })
  })
  const runLoop = useSivoStableCallback(() => {
    const { words: prompt, drop } = takeWords()
    // A form closed without a loop leaves the words where they are.
    loops?.openNew({ prompt, onClose: (isCreated) => isCreated && drop() })
  })
  const canRun = isMade && goals !== null && loops !== null
  // Empty when nothing can run, so a caller finds no command to offer. The object stays the same
  // between renders until `canRun` changes.
  const run = useMemo(
    () => (canRun ? { goal: runGoal, loop: runLoop } : {}),
    [canRun, runGoal, runLoop]
  )
  return { beginWork, run, canRun }
}

/**
 * An empty string stands both for a missing composer and for contents that yield no text.
 */
const readWords = (composer: ChatInputHandle | null): string =>
  (composer && goalObjectiveFromMessage(composer.getValues())) ?? ""
