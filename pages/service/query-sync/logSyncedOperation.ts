import type { Operation, TRPCClientError } from "@trpc/client"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { transformer } from "#shared/service/transformer.ts"

const downStyle = "background-color: #f8d3cc; color: black; padding: 2px"

interface SyncedOutcome {
  readonly result: TRPCClientError<ServiceRouter>
  readonly startedAt: number
}

/** Shows a failed call in the page's console, as the procedure client shows its own. */
export function logSyncedOperation(
  { type, id, path, input, context }: Operation,
  { result, startedAt }: SyncedOutcome
): void {
  const elapsedMs = performance.now() - startedAt
  const serializedLength = transformer.stringify(input).length
  // oxlint-disable-next-line no-console -- the query that failed is reported by itself
  console.error(
    `%c<< ${type} #${id} %c${path}%c %O`,
    downStyle,
    `${downStyle}; font-weight: bold;`,
    `${downStyle}; font-weight: normal;`,
    { input, result, elapsedMs, serializedLength, context }
  )
}
