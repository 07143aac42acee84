/*
 * Puts itself between a session's connection and its files layer, and takes the calls of app tools
 * out of the messages sent down. Such a call goes to callAppTool; the rest goes on to the files
 * layer, apart from the cancelling of an app call that still runs. Messages from both sides leave
 * through say, which reads transport.onmessage anew for each message, so a handler set after the
 * wrapping still gets them.
 */
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import {
  type JsonRpcMessage,
  type JsonRpcRequest,
  readCancelledId
} from "../../files-layer/index.ts"
import type { SessionFilesLayer } from "../session/LocalBridgeDesktopSession.ts"
import {
  APP_TOOL_CALL_MESSAGES,
  type AppToolCall,
  type AppToolRequest,
  readAppToolRequest,
  refuse,
  toAnswer
} from "./appToolCalls.ts"

/** How far a call is, as MCP tells it. */
export interface AppToolProgress {
  readonly progress: number
  readonly total?: number
  readonly message?: string
}

export type CallAppTool = (
  call: AppToolCall,
  context: {
    readonly signal: AbortSignal
    readonly onProgress: (progress: AppToolProgress) => void
  }
) => Promise<Readonly<Record<string, unknown>>>

/** A files layer beside which tools of the user's programs answer, over the same connection. */
export function withAppTools(
  filesLayer: SessionFilesLayer,
  callAppTool: CallAppTool
): SessionFilesLayer {
  const running = new Map<JsonRpcRequest["id"], AbortController>()
  const say = (message: JsonRpcMessage): void => transport.onmessage?.(message)

  async function answer({ id, progressToken, call }: AppToolRequest): Promise<void> {
    if (!call) {
      say(refuse(id, APP_TOOL_CALL_MESSAGES.unreadableCall))
      return
    }
    const abort = new AbortController()
    const { signal } = abort
    running.set(id, abort)
    const result = await callAppTool(call, {
      signal,
      onProgress(progress) {
        // Without a token the caller asked for no progress, and a cancelled call must stay silent.
        if (progressToken === undefined || signal.aborted) return
        const params = { progressToken, ...progress }
        say({ jsonrpc: "2.0", method: "notifications/progress", params })
      }
    }).then(
      (result) => toAnswer(id, result),
      (error: unknown) => refuse(id, messageOf(error))
    )
    running.delete(id)
    // Nobody waits for what was cancelled.
    if (!signal.aborted) say(result)
  }

  const transport: SessionFilesLayer = {
    start() {
      // Must come before the start, or the first messages of the files layer would find no
      // handler.
      Object.assign(filesLayer, { onmessage: say } satisfies Pick<SessionFilesLayer, "onmessage">)
      return filesLayer.start()
    },
    send(message) {
      const request = readAppToolRequest(message)
      if (request) {
        // Not awaited, since a call may take long: the answer comes later through onmessage, and a
        // rejected call becomes a refusal with the same id.
        void answer(request)
        return Promise.resolve()
      }
      const cancelled = running.get(readCancelledId(message) ?? "")
      if (!cancelled) return filesLayer.send(message)
      cancelled.abort()
      return Promise.resolve()
    },
    close() {
      // Their answers are dropped too, because answer checks the signal before it speaks.
      for (const abort of running.values()) abort.abort()
      return filesLayer.close()
    }
  }
  return transport
}
