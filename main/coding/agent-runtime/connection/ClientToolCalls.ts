import {
  ClientToolResolvePermissionResponseSchema,
  ClientToolResultSchema,
  type ClientToolCall,
  type ClientToolPermission,
  type ClientToolPermissionRequest,
  type ClientToolResult
} from "#shared/desktop/agent-runtime/appRequests.ts"
import type { ClientToolExecutor } from "./startOptions.ts"

interface RunningCall {
  readonly controller: AbortController
  readonly result: Promise<ClientToolResult>
}

/** A call may be asked for again a moment later. Results can be large, so they don't stay for long. */
const REMEMBERED_MS = 10_000

/** The calls of client tools over one connection. A tool that fails is a result as well. */
export class ClientToolCalls {
  readonly #executor: ClientToolExecutor | undefined
  /** By the call's id: it runs once, however often it is asked for. */
  readonly #calls = new Map<string, RunningCall>()

  constructor(executor: ClientToolExecutor | undefined) {
    this.#executor = executor
  }

  call(call: ClientToolCall): Promise<ClientToolResult> {
    const known = this.#calls.get(call.callId)
    if (known) return known.result
    const controller = new AbortController()
    const result = this.#run(call, controller.signal)
    this.#calls.set(call.callId, { controller, result })
    void result.then(() => setTimeout(() => this.#calls.delete(call.callId), REMEMBERED_MS).unref())
    return result
  }

  /** Empty when nothing is known, for whatever reason. */
  async resolvePermission(request: ClientToolPermissionRequest): Promise<ClientToolPermission> {
    try {
      const permission = await this.#executor?.resolvePermission?.(request)
      return ClientToolResolvePermissionResponseSchema.parse(permission)
    } catch {
      return {}
    }
  }

  cancel(callId: string): void {
    this.#calls.get(callId)?.controller.abort()
  }

  /** Nobody waits for the results any more. */
  close(): void {
    for (const { controller } of this.#calls.values()) controller.abort()
  }

  async #run(call: ClientToolCall, signal: AbortSignal): Promise<ClientToolResult> {
    try {
      const result = ClientToolResultSchema.safeParse(await this.#executor?.callTool(call, signal))
      if (result.success) return result.data
      return toFailure("client_tool_unavailable", "Client tool runner returned no valid result")
    } catch (error) {
      return toFailure(
        "client_tool_failed",
        error instanceof Error ? error.message : "Client tool failed"
      )
    }
  }
}

const toFailure = (code: string, message: string): ClientToolResult => ({
  error: { code, message }
})
