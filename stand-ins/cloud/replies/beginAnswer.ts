import type { SendRequest } from "#shared/records/chat/index.ts"
import { appServers, type ServerCall } from "../app-servers/AppServers.ts"
import type { ConnectorUse } from "../connectors/ConnectorTools.ts"
import type { ConnectorAnswers } from "./ConnectorAnswers.ts"
import type { Replies, ReplyParts } from "./Replies.ts"

const callServer = (call: ServerCall) => appServers.call(call)

/** Asks connected servers for what a message needs, and begins with its answer. */
export async function beginAnswer(
  request: SendRequest,
  signal: AbortSignal,
  replies: Replies,
  connectors: ConnectorAnswers
): Promise<{ readonly parts: ReplyParts; readonly use: ConnectorUse | undefined }> {
  const calls = replies.findCalls(request)
  // Without any, nothing comes between one message and the next.
  const results = calls.length > 0 ? await Promise.all(calls.map(callServer)) : []
  // Those that show apps come first: a connector could only tell of them.
  const use = calls.length > 0 ? undefined : await connectors.forMessage(request)
  return { parts: replies.send(request, signal, results, use), use }
}
