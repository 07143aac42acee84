import {
  useIsMutating,
  useMutation,
  useMutationState,
  type UseMutationOptions
} from "@tanstack/react-query"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { codeTrpcKeys, useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { reconcileSessionInCache } from "../../session-records/index.ts"

interface OfSession {
  readonly sessionId: string
}
interface Compaction extends OfSession {
  readonly instructions?: string
}
interface Summary extends OfSession {
  /** The message at which the conversation is cut. */
  readonly entryId: string
  readonly scope: "from_here" | "up_to_here"
}
type Handlers<Input> = Pick<
  UseMutationOptions<CodeSession, unknown, Input>,
  "onSuccess" | "onError" | "onSettled"
>

/** Puts a summary in the place of the whole conversation. */
export const useCompactSession = (handlers: Handlers<Compaction> = {}) =>
  useSessionRewrite(useCodeTRPC().sessions.compact.mutationOptions(), handlers)

/** Puts a summary in the place of one half of the conversation. */
export const useSummarizeConversation = (handlers: Handlers<Summary> = {}) =>
  useSessionRewrite(useCodeTRPC().sessions.summarizeConversation.mutationOptions(), handlers)

/** It costs a turn each time, so that nothing tries it again by itself. */
function useSessionRewrite<Input>(options: object, handlers: Handlers<Input>) {
  return useMutation<CodeSession, unknown, Input>(
    {
      ...options,
      ...handlers,
      retry: false,
      onSuccess(session, ...rest) {
        reconcileSessionInCache(queryClient, session)
        return handlers.onSuccess?.(session, ...rest)
      }
    },
    queryClient
  )
}

const isOf = (sessionId: string, variables: unknown): boolean =>
  (variables as OfSession | undefined)?.sessionId === sessionId

/** Whoever has asked for it. */
export const useIsCompactingSession = (sessionId: string): boolean =>
  useIsMutating(
    {
      mutationKey: codeTrpcKeys.sessions.compact.mutationKey(),
      predicate: ({ state }) => isOf(sessionId, state.variables)
    },
    queryClient
  ) > 0

/** The entry at which the conversation is being summarised. */
export function usePendingConversationSummary(sessionId: string): string | null {
  const [entryId] = useMutationState(
    {
      filters: {
        mutationKey: codeTrpcKeys.sessions.summarizeConversation.mutationKey(),
        status: "pending",
        predicate: ({ state }) => isOf(sessionId, state.variables)
      },
      select: ({ state }) => (state.variables as Summary).entryId
    },
    queryClient
  )
  return entryId ?? null
}
