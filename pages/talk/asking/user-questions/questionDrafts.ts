import { useMemo, useSyncExternalStore } from "react"
import { z } from "zod"
import { useSession } from "../../../service/account/index.ts"
import { DraftStore, getDraftStore, editorContentSchema } from "../../composer/index.ts"
import type { AskUserQuestionDraft } from "./AskUserQuestionDraft.ts"
import type { AskUserQuestionDraftStore } from "./useAskUserQuestion.ts"

const draftSchema: z.ZodType<AskUserQuestionDraft> = z.object({
  callbackId: z.string(),
  questions: z.array(z.string()),
  progress: z.object({
    currentIndex: z.int().nonnegative(),
    answers: z.array(z.string().nullable()),
    selections: z.array(z.array(z.string()))
  }),
  typed: z.array(editorContentSchema.nullable()).exactOptional()
})

/** For chats of which nothing may stay on the disk. */
const forgetfulStorage = {
  getItem: async () => null,
  setItem: async () => {},
  removeItem: async () => {}
}

export interface QuestionDrafts extends AskUserQuestionDraftStore {
  /** Whether what was answered before the app ended is there again. */
  readonly isLoaded: boolean
  readonly dropDraft: () => void
}

/** Half-answered questions lie beside half-written messages, under a name of their own. */
export function useQuestionDrafts(key: string, isTemporary: boolean): QuestionDrafts {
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
        return stored ? parseDraft(stored.serializedMessage) : null
      },
      saveDraft: (draft) =>
        store.set(key, {
          serializedMessage: JSON.stringify(draft),
          serializedFiles: "[]",
          updatedAt: Date.now()
        }),
      dropDraft: () => store.set(key, null)
    }),
    [hasMessages, isLoaded, key, store]
  )
}

function parseDraft(text: string): AskUserQuestionDraft | null {
  try {
    return draftSchema.safeParse(JSON.parse(text)).data ?? null
  } catch {
    // Damaged on the disk: the questions are simply asked again.
    return null
  }
}
