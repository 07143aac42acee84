import { useMemo, useState } from "react"
import { z } from "zod"
import type { LocalAsk } from "../../../parts/inbox/index.ts"
import { useAnswerDraft } from "../../../talk/asking/index.ts"

/** By question. For a wish to do something, what to do instead. */
const AskDraftSchema = z.record(
  z.string(),
  z.object({ selected: z.array(z.string()), text: z.string() })
)
export type AskDraft = z.infer<typeof AskDraftSchema>
export type DraftAnswer = AskDraft[string]

export const NO_ANSWER: DraftAnswer = { selected: [], text: "" }

export interface AskDraftState {
  readonly draft: AskDraft
  readonly change: (question: string, answer: DraftAnswer) => void
  /** Once the agent has the answer. */
  readonly drop: () => void
}

/** Long enough to tell apart what one session asks. */
const NAME_LENGTH = 500

/** An agent that was cut off asks the same once more, and what was answered is still meant. */
function nameDraft({ ask, ...local }: LocalAsk): string {
  const asked =
    local.kind === "approval"
      ? local.pending.effect
      : local.pending.questions.map(({ question }) => question)
  return `inbox ${ask.sessionId} ${JSON.stringify(asked).slice(0, NAME_LENGTH)}`
}

/** What was chosen and typed and not sent, also before the app ended. Null until it was read. */
export function useAskDraft(local: LocalAsk): AskDraftState | null {
  const name = useMemo(() => nameDraft(local), [local])
  const kept = useAnswerDraft(name, AskDraftSchema, false)
  const [changed, setChanged] = useState<AskDraft | null>(null)
  if (!kept.isLoaded) return null
  const draft = changed ?? kept.readDraft() ?? {}
  return {
    draft,
    change(question, answer) {
      const { [question]: _, ...others } = draft
      const isEmpty = answer.selected.length === 0 && answer.text === ""
      const next = isEmpty ? others : { ...others, [question]: answer }
      setChanged(next)
      if (Object.keys(next).length > 0) kept.saveDraft(next)
      else kept.dropDraft()
    },
    drop: kept.dropDraft
  }
}
