/*
 * Offers the calls that create, update and delete a loop, all built on one mutation hook. It takes
 * the procedure by name, puts the loop from the answer into the cached session, and on failure
 * marks that session's data as out of date.
 */
import { useMutation } from "@tanstack/react-query"
import type { Loop } from "#shared/service/code/sessions.ts"
import { useCodeTRPC } from "../../service/code-procedures/index.ts"
import { queryClient, readRetryDelayMs, shouldRetryRead } from "../../service/query/index.ts"
import { invalidateLoopSession } from "../session-lists/index.ts"
import { findSessionInCache } from "../session-records/index.ts"
import type { TurnAnswer, TurnInput } from "../session/index.ts"
import { patchSessionLoops, withLoop, withoutLoop } from "./patchSessionLoops.ts"

type LoopCall = "createLoop" | "updateLoop" | "deleteLoop"

/** Never tried again by itself: the session could have the loop twice. */
export const useCreateLoop = () => useLoopMutation("createLoop", withLoop, { retry: false })

/**
 * Update and delete name an existing loop, so repeating them adds none.
 */
const again = { retry: shouldRetryRead, retryDelay: readRetryDelayMs }

export const useUpdateLoop = () => useLoopMutation("updateLoop", withLoop, again)

export const useDeleteLoop = () =>
  useLoopMutation("deleteLoop", (loops, { id }) => withoutLoop(loops, id), again)

/** The answer goes into the caches. After a failure the page reads what is true. */
function useLoopMutation<Name extends LoopCall>(
  name: Name,
  change: (loops: readonly Loop[], loop: Loop) => readonly Loop[] | null,
  retries: Pick<typeof again, "retryDelay"> | { readonly retry: false }
) {
  // The generics of useMutation below give the types that this cast drops.
  const options = useCodeTRPC().sessions[name].mutationOptions() as object
  return useMutation<TurnAnswer<Name>, unknown, TurnInput<Name>>(
    {
      ...options,
      ...retries,
      // Set on the hook, not on a single call, so it also runs when the dialog has gone before the
      // answer. A session that is not cached is left alone.
      onSuccess({ loop }, { sessionId }) {
        const session = findSessionInCache(queryClient, sessionId)
        if (session) patchSessionLoops(queryClient, session, (loops) => change(loops, loop))
      },
      onError: (_, { sessionId }) => void invalidateLoopSession(queryClient, sessionId)
    },
    queryClient
  )
}
