import { useMemo, useState } from "react"
import { z } from "zod"
import { useAnswerDraft } from "../../talk/asking/index.ts"

export interface ReasonDraft {
  /** What the agent is to do instead of what it wants to do. */
  readonly reason: string
  readonly change: (reason: string) => void
  /** Once the agent has the answer. */
  readonly drop: () => void
}

/** Long enough to tell apart what one session asks. */
const NAME_LENGTH = 500

/**
 * What was typed and not sent, in the session or in the inbox, also before the app ended. Null until it was
 * read. An agent that was cut off asks the same once more, and what was typed is still meant.
 */
export function useReasonDraft(sessionId: string, asked: unknown): ReasonDraft | null {
  const name = useMemo(
    () => `inbox ${sessionId} ${JSON.stringify(asked).slice(0, NAME_LENGTH)}`,
    [sessionId, asked]
  )
  const kept = useAnswerDraft(name, z.string(), false)
  const [changed, setChanged] = useState<string | null>(null)
  if (!kept.isLoaded) return null
  return {
    reason: changed ?? kept.readDraft() ?? "",
    change(reason) {
      setChanged(reason)
      if (reason) kept.saveDraft(reason)
      else kept.dropDraft()
    },
    drop: kept.dropDraft
  }
}
