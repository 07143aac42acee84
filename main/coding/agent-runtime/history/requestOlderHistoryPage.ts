import type { z } from "zod"
import { HistoryListResponseSchema } from "#shared/desktop/agent-runtime/catalogue.ts"
import { AppServerResponseError } from "../connection/failures.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"

/** In entries. Enough to fill a window, and small enough to come at once. */
export const APP_SERVER_HISTORY_PAGE_SIZE = 200

/** The history has changed before this place: the newest state has to be read again. */
export class StaleHistoryCursorError extends Error {
  readonly cursor: string

  constructor(cursor: string, options?: ErrorOptions) {
    super(`The history has no place ${cursor} any more`, options)
    this.name = "StaleHistoryCursorError"
    this.cursor = cursor
  }
}

export type OlderHistoryPage = z.infer<typeof HistoryListResponseSchema>["history"]

/** The page that ends before `cursor`. */
export async function requestOlderHistoryPage(
  connection: Pick<RpcAppServerConnection, "requestParsed">,
  sessionId: string,
  cursor: string
): Promise<OlderHistoryPage> {
  const page = { cursor, limit: APP_SERVER_HISTORY_PAGE_SIZE, direction: "backward" as const }
  try {
    const params = { sessionId, page }
    return (
      await connection.requestParsed("session/history/list", params, HistoryListResponseSchema)
    ).history
  } catch (cause) {
    if (cause instanceof AppServerResponseError && cause.code === "stale_cursor") {
      throw new StaleHistoryCursorError(cursor, { cause })
    }
    throw cause
  }
}
