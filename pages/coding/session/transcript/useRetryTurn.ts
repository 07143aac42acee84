import { useMutation } from "@tanstack/react-query"
import { useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { queryClient, readRetryDelayMs, shouldRetryRead } from "../../../service/query/index.ts"

/** Lets the agent try a turn again that has failed. */
export function useRetryTurn(sessionId: string) {
  const { mutate, ...mutation } = useMutation(
    useCodeTRPC().sessions.retryTurn.mutationOptions({
      // Its key lets the service do it once, however often it hears of it.
      retry: shouldRetryRead,
      retryDelay: readRetryDelayMs
    }),
    queryClient
  )
  return {
    ...mutation,
    mutate: (turnId: string, callbacks?: Parameters<typeof mutate>[1]) =>
      mutate({ sessionId, turnId, idempotencyKey: crypto.randomUUID() }, callbacks)
  }
}
