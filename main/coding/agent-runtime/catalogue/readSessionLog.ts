import { connectionMethods } from "#shared/desktop/agent-runtime/connection.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"

/** Where the runtime writes down what it does for a session. Nothing when it doesn't. */
export async function readSessionLog(
  connection: Pick<RpcAppServerConnection, "requestParsed">,
  sessionId: string
): Promise<{ readonly sessionId: string; readonly path: string } | undefined> {
  const { log } = await connection.requestParsed(
    "session/log/read",
    { sessionId },
    connectionMethods["session/log/read"].result
  )
  if (!log.enabled || !log.persisted || !log.path) return undefined
  if (log.sessionId !== sessionId) {
    throw new Error("App-server returned logs for a different session")
  }
  return { sessionId, path: log.path }
}
