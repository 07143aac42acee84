import { createTRPCClient, TRPCClientError, type TRPCClient, type TRPCLink } from "@trpc/client"
import { tap } from "@trpc/server/observable"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { BotRouter } from "#shared/service/bots/botContract.ts"
import {
  resolveServiceURL,
  serviceLinks,
  type TrpcClientOptions
} from "../service/account/index.ts"

export type DadiVudClient = TRPCClient<BotRouter>

/** What the log says of a call for a bot that has failed. */
export interface DadiVudCallFailure {
  readonly botId?: string
  readonly procedure: string
  readonly httpStatus: number | null
  readonly trpcCode: string | null
  readonly unavailableReason: string | null
  readonly durationMs: number
}

const failures = new WeakMap<object, DadiVudCallFailure>()

export const dadiVudCallFailure = (error: unknown): DadiVudCallFailure | undefined =>
  typeof error === "object" && error !== null ? failures.get(error) : undefined

/** The bots' procedures, for whoever is signed in: `fetch` sends what belongs to the account along. */
export const createDesktopDadiVudClient = (
  options: Omit<TrpcClientOptions, "url">
): DadiVudClient =>
  createTRPCClient<BotRouter>({
    links: [
      recordDadiVudCallFailures(),
      ...serviceLinks<BotRouter>({ ...options, url: () => resolveServiceURL("api/oska-bot-trpc") })
    ]
  })

/** Notes of each failure what was asked and how long it took. */
export const recordDadiVudCallFailures =
  (now: () => number = () => performance.now()): TRPCLink<BotRouter> =>
  () =>
  ({ op, next }) => {
    const startedAt = now()
    const botId = isRecord(op.input) ? op.input["botId"] : undefined
    return next(op).pipe(
      tap({
        error: (error) =>
          void failures.set(error, {
            ...(typeof botId === "string" && { botId }),
            procedure: op.path,
            ...answerOf(error),
            durationMs: Math.round(now() - startedAt)
          })
      })
    )
  }

/** What the service has said, as far as the call came. */
export function answerOf(
  error: unknown
): Pick<DadiVudCallFailure, "httpStatus" | "trpcCode" | "unavailableReason"> {
  const { code, httpStatus, unavailableReason } = dataOf(error)
  const response = error instanceof TRPCClientError ? error.meta?.["response"] : undefined
  const status = response instanceof Response ? response.status : httpStatus
  return {
    httpStatus: typeof status === "number" ? status : null,
    trpcCode: typeof code === "string" ? code : null,
    unavailableReason: typeof unavailableReason === "string" ? unavailableReason : null
  }
}

/** The service is older than this app, and knows nothing of whether sessions may begin here. */
export function refusesCanStartLocal(error: unknown): boolean {
  const { code, zodError } = dataOf(error)
  const messages = isRecord(zodError) ? zodError["formErrors"] : undefined
  return (
    code === "BAD_REQUEST" &&
    Array.isArray(messages) &&
    messages.some(
      (message) =>
        typeof message === "string" &&
        message.startsWith("Unrecognized key") &&
        message.includes("canStartLocal")
    )
  )
}

function dataOf(error: unknown): Readonly<Record<string, unknown>> {
  const data: unknown = error instanceof TRPCClientError ? error.data : null
  return isRecord(data) ? data : {}
}
