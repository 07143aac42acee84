import { useMemo, useSyncExternalStore } from "react"
import type { z } from "zod"
import { useSession } from "../../service/account/index.ts"
import { DraftStore, getDraftStore } from "../../service/kept/index.ts"

/** For chats of which nothing may stay on the disk. */
const forgetfulStorage = {
  getItem: async () => null,
  setItem: async () => {},
  removeItem: async () => {}
}

export interface AnswerDraft<Draft> {
  /** Whether what was answered before the app ended is there again. */
  readonly isLoaded: boolean
  readonly readDraft: () => Draft | null
  readonly saveDraft: (draft: Draft) => void
  readonly dropDraft: () => void
}

/** Half-answered questions lie beside half-written messages, under a name of their own. */
export function useAnswerDraft<Draft>(
  /** Of the questions. */
  key: string,
  /** Keep the same one. */
  schema: z.ZodType<Draft>,
  isTemporary: boolean
): AnswerDraft<Draft> {
  const session = useSession()?.session
  const kept = session && !isTemporary ? getDraftStore(session, "questions") : null
  const store = useMemo(() => kept ?? new DraftStore(forgetfulStorage), [kept])
  const isLoaded = useSyncExternalStore(store.subscribe, store.isLoaded)
  // The composer gets its own draft first, or that would be added to the answer.
  const messages = session && kept ? getDraftStore(session) : store
  const hasMessages = useSyncExternalStore(messages.subscribe, messages.isLoaded)
  return useMemo(
    () => ({
      isLoaded: isLoaded && hasMessages,
      readDraft() {
        const stored = store.get(key)
        return stored ? parseDraft(schema, stored.serializedMessage) : null
      },
      saveDraft: (draft) =>
        store.set(key, {
          serializedMessage: JSON.stringify(draft),
          serializedFiles: "[]",
          updatedAt: Date.now()
        }),
      dropDraft: () => store.set(key, null)
    }),
    [hasMessages, isLoaded, key, schema, store]
  )
}

function parseDraft<Draft>(schema: z.ZodType<Draft>, text: string): Draft | null {
  try {
    return schema.safeParse(JSON.parse(text)).data ?? null
  } catch {
    // Damaged on the disk: the questions are simply asked again.
    return null
  }
}
