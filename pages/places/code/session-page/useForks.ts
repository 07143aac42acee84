/*
 * Copies a session up to a chosen answer and moves to the copy, or opens the session that this one
 * was copied from. Both paths end in `push` with an address built from the session that the
 * service returned, and both show a toast on failure instead of throwing. `forkAfter` is handed
 * out as null unless the session is local and its read-only reason permits a copy.
 */
import { useRef } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { getSessionHref, canForkSession } from "../../../coding/session-lists/index.ts"
import { reconcileSessionInCache } from "../../../coding/session-records/index.ts"
import type { AssistantMessageItem } from "../../../coding/session/index.ts"
import { useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** The ways to copies of a session, and back to what it was copied from. */
export function useForks(session: CodeSession | undefined) {
  const t = useTranslations("Code.session.thread.fork")
  const { push } = useAppNavigationActions()
  const { sessions } = useCodeTRPCClient()
  // A ref changes at once, without a new drawing, so a second click during the request already
  // sees it.
  const isForking = useRef(false)
  const forkAfter = useSivoStableCallback(
    async ({ forkEntryId: entryId }: AssistantMessageItem): Promise<void> => {
      if (!session || entryId === undefined || isForking.current) return
      isForking.current = true
      try {
        const idempotencyKey = crypto.randomUUID()
        const copy = await sessions.fork.mutate({ sessionId: session.id, entryId, idempotencyKey })
        // The cache takes in the copy before the page moves to it.
        reconcileSessionInCache(queryClient, copy)
        push(getSessionHref(copy))
      } catch (error) {
        logFailure("A session could not be copied", { error })
        toast.error(t("failed"))
      }
      // Reached after a failure too, since the `catch` above swallows the error; otherwise one
      // failed copy would block later ones.
      isForking.current = false
    }
  )
  const openForkSource = useSivoStableCallback(async (): Promise<void> => {
    const id = session?.forkedFrom?.sessionId
    if (id === undefined) return
    try {
      push(getSessionHref(await sessions.byId.query({ id })))
    } catch {
      toast.error(t("source_gone"))
    }
  })
  // The cloud can't copy sessions yet.
  const canFork = session?.currentHostKind === "local" && canForkSession(session.readOnlyReason)
  return { forkAfter: canFork ? forkAfter : null, openForkSource }
}
