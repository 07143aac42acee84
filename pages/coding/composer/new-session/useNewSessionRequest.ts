/*
 * Finds the creation of a session in the shared mutation cache, so a page that did not start it
 * can follow its status. Mutations carry no optimistic id, so it is derived from their idempotency
 * key and compared.
 */
import { useMutationState } from "@tanstack/react-query"
import type { NewSession } from "#shared/service/code/sessions.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { getOptimisticSessionId } from "../../session-records/index.ts"
import type { NewSessionRequest } from "../../session/index.ts"
import { useNewSessionExchange } from "./NewSessionExchangeProvider.tsx"

/** How far a session is that this page has asked for, for whoever shows it meanwhile. */
export function useNewSessionRequest(optimisticSessionId: string): NewSessionRequest | null {
  const exchange = useNewSessionExchange()?.pendingExchange
  const requests = useMutationState(
    {
      filters: {
        mutationKey: codeTrpcKeys.sessions.create.mutationKey(),
        predicate: ({ state }) => isOf(optimisticSessionId, state.variables)
      },
      select: ({ state }) => state
    },
    queryClient
  )
  // The same key can be asked for more than once, and the cache lists the newest mutation last.
  const state = requests.at(-1)
  if (!state || state.status === "idle") return null
  const { status, error, submittedAt } = state
  // The exchange holds one session at a time, and another's attachments must not show here.
  const entered = exchange?.sessionId === optimisticSessionId ? exchange.entered : {}
  return { ...entered, variables: state.variables as NewSession, status, error, submittedAt }
}

/**
 * A mutation that has not run yet has no variables, and matches nothing.
 */
const isOf = (sessionId: string, variables: unknown): boolean => {
  const { idempotencyKey } = (variables ?? {}) as Partial<NewSession>
  return idempotencyKey !== undefined && getOptimisticSessionId(idempotencyKey) === sessionId
}
