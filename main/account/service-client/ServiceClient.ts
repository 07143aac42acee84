/*
 * Makes calls of the service into Effects that fail with an `ApiError`. `query` and `mutate` come
 * from the same `call`: each run resolves the address, builds a new tRPC client around the given
 * `fetch` and sends. A failure goes through `toApiError`, is logged, and still reaches the caller.
 */
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import { createTRPCUntypedClient, httpLink } from "@trpc/client"
import { Context, Effect, Layer } from "effect"
import { resolveServiceURL } from "../resolveServiceURL.ts"
import { ApiRequestError, toApiError, type ApiError } from "./ApiError.ts"

/** Calls the service's procedures, each named by its dotted path. */
export class ServiceClient extends Context.Service<
  ServiceClient,
  {
    /**
     * Neither path nor input is checked against the router's types here, and the caller has to
     * narrow the result.
     */
    readonly query: (path: string, input: unknown) => Effect.Effect<unknown, ApiError>
    readonly mutate: (path: string, input: unknown) => Effect.Effect<unknown, ApiError>
  }
>()("account/ServiceClient") {
  /** `fetch` sends what belongs to the account along. */
  static readonly layer = (fetch: (url: string, init?: RequestInit) => Promise<Response>) => {
    const send = (url: unknown, init: unknown) => fetch(String(url), init as RequestInit)
    const call = (type: "query" | "mutation") => (path: string, input: unknown) =>
      Effect.tryPromise({
        // Interrupting the Effect aborts the request through `signal`. An error thrown while the
        // address is resolved also ends in `toApiError`.
        try(signal) {
          // The address of the service may change between two calls.
          const url = resolveServiceURL("api/trpc")
          const links = [httpLink({ url, transformer, fetch: send })]
          return createTRPCUntypedClient<ServiceRouter>({ links })[type](path, input, { signal })
        },
        catch: toApiError
      }).pipe(Effect.tapError((error) => logFailure(error, path, type)))

    return Layer.succeed(ServiceClient, { query: call("query"), mutate: call("mutation") })
  }
}

/**
 * Leaves out input and cause. An expired session has no code or status to log.
 */
const logFailure = (error: ApiError, path: string, type: string): Effect.Effect<void> =>
  Effect.logWarning("A call of the service failed", {
    error: error.name,
    path,
    type,
    ...(error instanceof ApiRequestError && { code: error.code, status: error.status })
  })
