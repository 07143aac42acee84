import { useEffect, useMemo } from "react"
import { z } from "zod"
import { NewSessionSchema, type NewSession } from "#shared/service/code/sessions.ts"
import { useSession } from "../../../service/account/index.ts"
import { useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { getDraftStore, type DraftStore } from "../../../service/kept/index.ts"
import { codeRoutes } from "../../../service/navigation/index.ts"
import {
  editorContentSchema,
  useChatInput,
  type EditorContent
} from "../../../talk/composer/index.ts"
import { getOptimisticSessionId } from "../../session-records/index.ts"
import { emptyContent } from "../set-aside/useEditedWords.ts"
import { createSession } from "./createSession.ts"

/** A session that was asked for, with its message as it stood in the composer. */
const StartSchema = z.object({ request: NewSessionSchema, message: editorContentSchema })

/** Before the name of a place: the id of a project with a page of its own, or "home". */
const prefix = "code starting "
const home = "home"

/** By key. What this page has begun goes on by itself. */
const begun = new Set<string>()

/**
 * Keeps what was asked for until the service has answered. If the app was killed meanwhile, it is asked for
 * once more: the key makes it the same session, and its message leaves the draft.
 */
export function useUnfinishedStart(projectId: string | null) {
  const procedures = useCodeTRPC()
  const input = useChatInput()
  const account = useSession()?.session
  const store = account && getDraftStore(account)
  const name = prefix + (projectId ?? home)

  useEffect(() => {
    const finish = async (): Promise<void> => {
      await store?.whenLoaded()
      const stored = store?.get(name)
      if (!stored) return
      const { data } = StartSchema.safeParse(parse(stored.serializedMessage))
      if (data && begun.has(data.request.idempotencyKey)) return
      void store?.set(name, null)
      if (!data) return
      begun.add(data.request.idempotencyKey)
      await createSession(procedures, data.request).created
      const composer = input.current
      const isUnchanged =
        JSON.stringify(composer?.getValues().message) === JSON.stringify(data.message)
      if (isUnchanged) composer?.setValues(emptyContent)
    }
    finish().catch((error: unknown) => {
      // Its message is a draft, as after any other refusal.
      console.warn("A session that was begun before could not be started", { error })
    })
  }, [store, name, procedures, input])

  return useMemo(
    () => ({
      keep(request: NewSession, message: EditorContent) {
        begun.add(request.idempotencyKey)
        const serializedMessage = JSON.stringify({ request, message })
        void store?.set(name, { serializedMessage, serializedFiles: "[]", updatedAt: Date.now() })
      },
      forget: () => void store?.set(name, null)
    }),
    [store, name]
  )
}

/** The page where a session was begun, and where its message is if it was not made. */
export async function findPageOfStart(
  store: DraftStore | undefined,
  optimisticSessionId: string
): Promise<string> {
  await store?.whenLoaded()
  const start = store?.find(prefix).find(([, { serializedMessage }]) => {
    const { data } = StartSchema.safeParse(parse(serializedMessage))
    return data && getOptimisticSessionId(data.request.idempotencyKey) === optimisticSessionId
  })
  return !start || start[0] === home
    ? codeRoutes.home()
    : codeRoutes.project({ projectId: start[0] })
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}
