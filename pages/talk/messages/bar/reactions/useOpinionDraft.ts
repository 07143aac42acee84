/*
 * Chooses where the draft of an opinion is held, and gives its current value with functions to
 * write and drop it. Components that read the same store are drawn again when it changes.
 */
import { useMemo, useSyncExternalStore } from "react"
import { z } from "zod"
import { nameMessage, VISIBILITIES, type ChatMessage } from "#shared/records/chat/index.ts"
import { keepInMemory, kept, type Account } from "../../../../service/kept/index.ts"

const OpinionSchema = z.object({ detail: z.string(), comment: z.string() })

/** What was wrong with an answer, as far as somebody has said it. */
export type Opinion = z.infer<typeof OpinionSchema>

const opinions = kept("opinions", OpinionSchema, { limit: 50 })

export interface OpinionDraft {
  /** Undefined until something is said. */
  readonly opinion: Opinion | undefined
  readonly write: (opinion: Opinion) => void
  readonly drop: () => void
}

export function useOpinionDraft(message: ChatMessage, session: Account | null): OpinionDraft {
  const isTemporary = message.visibility === VISIBILITIES.INCOGNITO
  // Without an account, or in an incognito chat, the draft goes to memory instead of the kept
  // opinions.
  const entries = session && !isTemporary ? opinions(session) : null
  // Memoized, since a new memory store at each render would lose the draft.
  const drafts = useMemo(() => entries ?? keepInMemory<Opinion>(), [entries])
  const key = nameMessage(message)
  return {
    opinion: useSyncExternalStore(drafts.subscribe, () => drafts.read(key)),
    write: (opinion) => drafts.write(key, opinion),
    drop: () => drafts.forget(key)
  }
}
