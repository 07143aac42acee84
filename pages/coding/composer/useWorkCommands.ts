import { useMemo } from "react"
import { useSivoStableCallback } from "../../base/design-system/index.ts"
import {
  useChatInput,
  type ChatInputHandle,
  type ChatInputRecord
} from "../../talk/composer/index.ts"
import { useSessionGoalControls } from "../goals/index.ts"
import { useSessionLoopControls } from "../loops/index.ts"
import { readCommandWords } from "./commands.ts"
import { goalObjectiveFromMessage } from "./goalObjectiveFromMessage.ts"

/** "/goal" and "/loop": work that goes on by itself, in a session that is made. What else is written says what it is about. */
export function useWorkCommands(isMade: boolean) {
  const input = useChatInput()
  const goals = useSessionGoalControls()
  const loops = useSessionLoopControls()

  /** Null for any other message. What begins nothing stays in the composer. */
  const beginWork = useSivoStableCallback((record: ChatInputRecord): Promise<boolean> | null => {
    const text = goalObjectiveFromMessage(record)
    if (text === null || !goals || !loops || !isMade) return null
    const objective = readCommandWords("goal", text)
    if (objective !== null) {
      return new Promise((end) => {
        const begin = objective === "" ? goals.openNew : goals.start
        begin({
          values: { objective, tokenBudget: null, costBudgetUsd: null },
          restore: () => end(false),
          onStarted() {
            end(true)
            // It may have come back before the user tried once more.
            dropWords(input.current, text)
          }
        })
      })
    }
    const prompt = readCommandWords("loop", text)
    if (prompt === null) return null
    return new Promise((onClose) => loops.openNew({ prompt, onClose }))
  })

  const runGoal = useSivoStableCallback(() => {
    const objective = readWords(input.current)
    const values = { objective, tokenBudget: null, costBudgetUsd: null }
    goals?.openNew({
      values,
      restore: () => {},
      onStarted: () => dropWords(input.current, objective)
    })
  })
  const runLoop = useSivoStableCallback(() => {
    const prompt = readWords(input.current)
    loops?.openNew({
      prompt,
      onClose: (isCreated) => isCreated && dropWords(input.current, prompt)
    })
  })
  const canRun = isMade && goals !== null && loops !== null
  const run = useMemo(
    () => (canRun ? { goal: runGoal, loop: runLoop } : {}),
    [canRun, runGoal, runLoop]
  )
  return { beginWork, run, canRun }
}

export const readWords = (composer: ChatInputHandle | null): string =>
  (composer && goalObjectiveFromMessage(composer.getValues())) ?? ""

/** Empties the composer once its words have become something else. */
export function dropWords(composer: ChatInputHandle | null, words: string): void {
  if (words !== "" && readWords(composer) === words) composer?.setValues({ message: [] })
}
