/*
 * Puts two gates before a mutation: the organization's flags, then a slot in the session's
 * storage. Callers may ask as often as they like, since a repeated request within the interval
 * ends here.
 */
import { useMutation } from "@tanstack/react-query"
import { useCallback } from "react"
import type { KvCachePrewarmInput } from "#shared/service/chat.ts"
import type { UserSession } from "#shared/service/session.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { isWorkPrewarmEnabled, tryClaimKvCachePrewarmSlot } from "./kvCachePrewarmSlots.ts"

/** Gives the function that lets the service prepare the next answer of a chat. Nobody waits for it. */
export function useKvCachePrewarm(
  session: UserSession | null
): (input: KvCachePrewarmInput) => void {
  // A late preparation would be of little use, so a failed one isn't tried again.
  const { mutate } = useMutation(
    procedureUtils.chat.prewarmKvCache.mutationOptions({ retry: false }),
    queryClient
  )
  return useCallback(
    (input) => {
      if (!session || !isWorkPrewarmEnabled(session)) return
      const { organization, workspace, user } = session
      // As JSON the three ids keep their borders, so different users or workspaces can't end up
      // with the same key.
      const scopeKey = JSON.stringify([organization.id, workspace.id, user.id])
      // The slot is taken before the request goes out, so a failed request uses it up too.
      if (tryClaimKvCachePrewarmSlot(sessionStorage, Date.now(), input, scopeKey)) mutate(input)
    },
    [mutate, session]
  )
}
