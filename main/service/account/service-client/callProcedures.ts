/*
 * Makes each call of an untyped tRPC client an Effect whose failure is an `ApiError`. `toApiError`
 * translates the rejection, and the failure is logged on its way to the caller, who still gets it.
 * Nothing is sent until the Effect runs, and running it again sends another request.
 */
import type { TRPCUntypedClient } from "@trpc/client"
import { Effect } from "effect"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { ApiRequestError, toApiError, type ApiError } from "./ApiError.ts"
import { isTimeout } from "./requestFailures.ts"

type Call = (path: string, input: unknown) => Effect.Effect<unknown, ApiError>

/** Procedures by their dotted path. An interrupted call ends its request. */
export interface ProcedureCalls {
  readonly query: Call
  readonly mutate: Call
}

export function callProcedures(client: TRPCUntypedClient<ServiceRouter>): ProcedureCalls {
  const callAs =
    (type: "query" | "mutation"): Call =>
    (path, input) =>
      Effect.tryPromise({
        try: (signal) => client[type](path, input, { signal }),
        catch: toApiError
      }).pipe(Effect.tapError((error) => logFailure(error, path, type)))
  return { query: callAs("query"), mutate: callAs("mutation") }
}

/**
 * Notes the path but not the input. An expired session has no code or status to add.
 */
const logFailure = (error: ApiError, path: string, type: string): Effect.Effect<void> =>
  Effect.logWarning("A call of the service failed", {
    error: error.name,
    path,
    type,
    ...(error instanceof ApiRequestError && {
      code: error.code,
      status: error.status,
      timedOut: isTimeout(error)
    })
  })
