import {
  FILES_LAYER_TOOL_NAMES,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import {
  answerForStoppedFilesLayer,
  type FilesLayerStop,
  type JsonRpcRequest,
  type JsonRpcResponse,
  withCallDiagnostics
} from "../files-layer/index.ts"
import type { CallId, TakenAnswer } from "./hostInterfaces.ts"
import type { RelayedCall } from "./readRelayedCall.ts"

/** Reports name no other tool: its name comes from outside. */
const PROCESS_TOOL_NAMES: ReadonlySet<string> = new Set(Object.values(FILES_LAYER_TOOL_NAMES))
const UNKNOWN_CODE = "unknown"

export interface PendingRequest {
  readonly request: JsonRpcRequest
  /** Null when it is no tool call. */
  readonly call: RelayedCall | null
  readonly recordedAnswer: TakenAnswer | null
  /** In milliseconds. */
  readonly relayedAt: number
}

type Diagnostics = Readonly<Record<string, unknown>>

/** The requests that the process has got and not answered, and those that nobody waits for any more. */
export class Requests {
  readonly #pending = new Map<CallId, PendingRequest>()
  readonly #cancelled = new Set<CallId>()
  /** Tool calls that have not told yet what became of their changes. */
  readonly #unreported = new Set<CallId>()
  readonly #diagnostics = new Map<CallId, Diagnostics>()

  get count(): number {
    return this.#pending.size
  }

  get(id: CallId): PendingRequest | undefined {
    return this.#pending.get(id)
  }

  /** An id that was used and is not free again can't tell two calls apart. */
  isTaken(id: CallId): boolean {
    return this.#pending.has(id) || this.#cancelled.has(id)
  }

  add(request: PendingRequest): void {
    const { id } = request.request
    this.#pending.set(id, request)
    if (request.call && typeof id === "number") this.#unreported.add(id)
    if (request.recordedAnswer) this.note(id, request.recordedAnswer.approval)
  }

  cancel(id: CallId): void {
    this.#cancelled.add(id)
    this.#pending.delete(id)
    this.#diagnostics.delete(id)
  }

  isUnreported(id: CallId): boolean {
    return this.#unreported.has(id)
  }

  /** False for a report that came before, or that nobody asked for. */
  takeReport(id: CallId): boolean {
    return this.#unreported.delete(id)
  }

  /** Goes with the call's answer. */
  note(id: CallId, diagnostics: Diagnostics): void {
    if (this.#pending.has(id)) {
      this.#diagnostics.set(id, { ...this.#diagnostics.get(id), ...diagnostics })
    }
  }

  /** Ends the request, and gives the answer with all that was noted for it. */
  answer(response: JsonRpcResponse): JsonRpcResponse {
    const { id, result } = response
    const diagnostics = this.#diagnostics.get(id)
    this.#pending.delete(id)
    this.#diagnostics.delete(id)
    return diagnostics && isRecord(result)
      ? {
          ...response,
          result: withCallDiagnostics(result as unknown as FileToolResult, diagnostics)
        }
      : response
  }

  /** Nobody else will answer them. */
  answerAllAsStopped(stop: FilesLayerStop): readonly JsonRpcResponse[] {
    const answers = Array.from(this.#pending.values(), ({ request }) =>
      answerForStoppedFilesLayer(request, stop)
    )
    this.clear()
    return answers
  }

  clear(): void {
    this.#pending.clear()
    this.#diagnostics.clear()
  }

  describeOldestCall(): { readonly oldestCallTool?: string; readonly oldestCallMs?: number } {
    const oldest = [...this.#pending.values()].find(({ call }) => call !== null)
    if (!oldest?.call) return {}
    const { toolName } = oldest.call
    return {
      oldestCallTool: PROCESS_TOOL_NAMES.has(toolName) ? toolName : UNKNOWN_CODE,
      oldestCallMs: Date.now() - oldest.relayedAt
    }
  }
}
