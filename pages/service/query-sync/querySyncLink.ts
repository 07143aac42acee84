/*
 * Routes the page's service calls. Synced queries and mutations become commands to the main
 * process, and everything else goes to the next link. Both kinds of command share one path that
 * parses the answer, passes it to the observer and turns failures into client errors.
 */
import {
  isNonJsonSerializable,
  TRPCClientError,
  type Operation,
  type OperationResultEnvelope,
  type TRPCLink
} from "@trpc/client"
import { observable, type Observable } from "@trpc/server/observable"
import { isPageOfList } from "#shared/desktop/query-sync/isPageOfList.ts"
import type { FetchAnswer, QueryFailed, QuerySyncRpcs } from "#shared/desktop/query-sync/rpc.ts"
import { syncedMutations, syncedQueries } from "#shared/desktop/query-sync/syncedProcedures.ts"
import type { CommandResult, RpcRuntime } from "#shared/desktop/rpc/index.ts"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import type { FetchAnswers } from "./fetchAnswers.ts"
import { logSyncedOperation } from "./logSyncedOperation.ts"

export type QuerySyncRuntime = RpcRuntime<typeof QuerySyncRpcs>

type ServiceError = TRPCClientError<ServiceRouter>
type Answer = Observable<OperationResultEnvelope<unknown, ServiceError>, ServiceError>

/** Lets the main process answer the synced procedures; all others go on to the service. */
export function querySyncLink(
  runtime: QuerySyncRuntime,
  answers: FetchAnswers
): TRPCLink<ServiceRouter> {
  return () =>
    ({ op, next }) => {
      const { path, type } = op
      if (isNonJsonSerializable(op.input)) return next(op)
      // Part of the id under which the answer's stamp is kept, so it has to equal the input text
      // of the synced key that later takes the stamp.
      const input = transformer.stringify(op.input)
      if (type === "query" && syncedQueries.has(path)) {
        const keepStamp = (answer: FetchAnswer): string => {
          // Inputs that count as a page of a list leave no stamp, so whoever asks for one gets
          // undefined.
          if (!isPageOfList(op.input)) answers.record(path, input, answer)
          return answer.data
        }
        const run = () => runtime.command("querySync.fetch", { path, input })
        return fromMain(op, run, keepStamp, "Query failed")
      }
      if (type === "mutation" && syncedMutations.has(path)) {
        const run = () => runtime.command("querySync.mutate", { path, input })
        return fromMain(op, run, (data) => data, "Mutation failed")
      }
      return next(op)
    }
}

function fromMain<Value>(
  op: Operation,
  run: () => Promise<CommandResult<Value, QueryFailed>>,
  toData: (value: Value) => string,
  failure: string
): Answer {
  // The command is sent on subscription, not when the link is called.
  return observable((observer) => {
    const startedAt = performance.now()
    const answer = async (): Promise<void> => {
      const result = await run()
      // Thrown rather than reported here, so that refusals, rejected commands and unreadable
      // answers all end in the one catch below.
      if (!result.ok) throw toClientError(result.error)
      // toData runs before the observer hears anything, so the stamp is already on record when the
      // page sees the data.
      observer.next({ result: { type: "data", data: transformer.parse(toData(result.value)) } })
      observer.complete()
    }
    answer().catch((cause: unknown) => {
      // A client error made above stays as it is. The failure text serves only for causes that are
      // not errors.
      const result = TRPCClientError.from<ServiceRouter>(
        cause instanceof Error ? cause : new Error(failure)
      )
      logSyncedOperation(op, { result, startedAt })
      observer.error(result)
    })
  })
}

function toClientError({ message, shape }: QueryFailed): ServiceError {
  // The shape travels as text. Put back as the result's error, it gives the page the code and HTTP
  // status in the error's data; without it only the message remains.
  const error = shape === null ? null : transformer.parse(shape)
  return new TRPCClientError(message, error ? { result: { error } as never } : {})
}
