/*
 * Lets a new session start from a goal, entered in a dialog or typed as a command. The dialog
 * can't hand its values to the composer directly: it writes them as a "/goal" message, submits
 * that, and leaves the full values in a ref for read to pick up on the way. What is entered
 * meanwhile is kept under the draft's name, and the dialog opens with it again once the kept
 * entries are loaded.
 */
import { useEffect, useEffectEvent, useMemo, useRef, useState, type ReactNode } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useIsLoaded } from "../../../service/kept/index.ts"
import { useChatInput, type ChatInputRecord } from "../../../talk/composer/index.ts"
import { GoalDialog, keptGoals, type EnteredGoal } from "../../goals/index.ts"
import type { GoalDialogState, GoalValues } from "../../goals/index.ts"
import {
  getSlashCommandsSetting,
  readCommandWords,
  type SlashCommandsSetting
} from "../commands.ts"
import { goalObjectiveFromMessage } from "../goalObjectiveFromMessage.ts"

interface NewSessionGoal {
  readonly commands: SlashCommandsSetting
  /** Null for any other message. Of "/goal" alone, it asks the user first. */
  readonly read: (record: ChatInputRecord) => GoalValues | "asked" | null
  readonly dialog: ReactNode
}

/** A session can begin with a goal in the place of a message. By the composer's draft, its dialog outlives the app. */
export function useNewSessionGoal(draftName: string): NewSessionGoal {
  const input = useChatInput()
  const [state, setState] = useState<GoalDialogState | null>(null)
  /** What the dialog says beyond words. */
  const entered = useRef<GoalValues>(undefined)
  const entries = keptGoals(useAuthenticatedSession().session)
  const isLoaded = useIsLoaded(entries)

  const ask = useSivoStableCallback((objective: string, kept?: EnteredGoal) =>
    setState({
      mode: { kind: "new" },
      initialValues: { objective, tokenBudget: null, costBudgetUsd: null },
      expected: undefined,
      entered: kept
    })
  )
  // Opens with the objective that the dialog began with, and passes what was entered since
  // separately.
  const reopen = useEffectEvent(() => {
    const kept = entries.read(draftName)
    if (kept) ask(kept.begunWith, kept.entered)
  })
  // Hangs on isLoaded alone, as a read before that could miss the kept entry.
  useEffect(() => {
    if (isLoaded) reopen()
  }, [isLoaded])
  // Submitting and dismissing both forget the entry, or the dialog would open again at the next
  // mount.
  const close = (): void => {
    entries.forget(draftName)
    setState(null)
  }
  const runGoal = useSivoStableCallback(() => {
    const record = input.current?.getValues()
    ask((record && goalObjectiveFromMessage(record)) ?? "")
  })
  const read = useSivoStableCallback((record: ChatInputRecord) => {
    // Null means another message, and an empty string the bare command.
    const objective = readCommandWords("goal", goalObjectiveFromMessage(record) ?? "")
    if (objective === null) return null
    if (objective !== "") {
      // The text holds only the objective, so a goal from the dialog comes from the ref with its
      // budgets. A typed one has null for both.
      return entered.current ?? { objective, tokenBudget: null, costBudgetUsd: null }
    }
    ask("")
    return "asked"
  })
  const begin = (values: GoalValues): void => {
    close()
    // Has to be set before the submission below, during which read looks for it.
    entered.current = values
    // Runs after success and failure alike: values left here would replace the objective of the
    // next typed goal.
    const end = (): void => {
      entered.current = undefined
    }
    // As a message it is kept like any other when the session can't begin.
    input.current?.setValues({ message: [{ type: "text", content: `/goal ${values.objective}` }] })
    input.current?.submitWithOverride({}).then(end, end)
  }
  const commands = useMemo(() => getSlashCommandsSetting({ goal: runGoal }, true), [runGoal])
  const dialog = (
    <GoalDialog
      state={state}
      isSubmitting={false}
      onSubmit={(_, values) => begin(values)}
      onDismiss={close}
      onEntered={({ initialValues: { objective } }, values) =>
        entries.write(draftName, { entered: values, isEdit: false, begunWith: objective })
      }
    />
  )
  return { commands, read, dialog }
}
