import type { SivoPlatform } from "#shared/desktop/keybindings/index.ts"
import type {
  PrefillRejection,
  TerminalOutputItem,
  TerminalReplay,
  TerminalRpcs
} from "#shared/desktop/modules/index.ts"
import type { CommandResult, RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { onEvents } from "../../../base/rpc/index.ts"
import type { ClipboardImageClient } from "../clipboard/clipboardImage.ts"
import type { TerminalSize } from "./createTerminalResizeQueue.ts"

export interface TerminalRequest {
  readonly shell?: string | undefined
  readonly prefill?: string | undefined
  /** The terminal was closed, and its tab is back. */
  readonly again?: boolean
}

/** One terminal's shell, in the main process. What it refuses rejects. */
export class TerminalClient implements ClipboardImageClient {
  readonly #rpc: RpcRuntime<typeof TerminalRpcs>
  readonly #terminal: { readonly instanceId: string }
  readonly platform: SivoPlatform
  /** Not sent yet. */
  #waiting: { data: string; readonly kind: "input" | "response" } | null = null
  #written: Promise<void> = Promise.resolve()

  constructor(rpc: RpcRuntime<typeof TerminalRpcs>, instanceId: string, platform: SivoPlatform) {
    this.#rpc = rpc
    this.#terminal = { instanceId }
    this.platform = platform
  }

  open(
    { cols, rows }: TerminalSize,
    { shell, prefill, again }: TerminalRequest
  ): Promise<TerminalReplay> {
    return valueOf(
      this.#rpc.command("Open", {
        ...this.#terminal,
        cols,
        rows,
        ...(shell !== undefined && { shell }),
        ...(prefill !== undefined && { prefill }),
        ...(again && { again })
      })
    )
  }

  /**
   * Each waits for the one before: two on their way at once may reach the shell in another order. What
   * comes meanwhile goes together.
   */
  write(data: string, kind: "input" | "response"): Promise<void> {
    if (this.#waiting?.kind === kind) {
      this.#waiting.data += data
      return this.#written
    }
    const waiting = { data, kind }
    this.#waiting = waiting
    this.#written = this.#written
      .catch(() => {})
      .then(() => {
        if (this.#waiting === waiting) this.#waiting = null
        return valueOf(this.#rpc.command("Write", { ...this.#terminal, ...waiting }))
      })
    return this.#written
  }

  resize(cols: number, rows: number): Promise<void> {
    return valueOf(this.#rpc.command("Resize", { ...this.#terminal, cols, rows }))
  }

  /** All output up to here is on the screen. */
  drawn(seq: number): void {
    this.#rpc.command("Drawn", { ...this.#terminal, seq }).catch(() => {})
  }

  /** The tab has come back before the shell ended. */
  keepOpen(): void {
    this.#rpc.command("KeepOpen", this.#terminal).catch(() => {})
  }

  writeClipboardImage(image: {
    readonly bytes: Uint8Array<ArrayBuffer>
    readonly mime: string
  }): Promise<string> {
    return valueOf(this.#rpc.command("WriteClipboardImage", image))
  }

  onOutput(listener: (item: TerminalOutputItem) => void): () => void {
    return onEvents(this.#rpc.subscription("Output", this.#terminal), listener)
  }

  onPrefillRejected(listener: (rejection: PrefillRejection) => void): () => void {
    return onEvents(this.#rpc.subscription("PrefillRejected", this.#terminal), listener)
  }
}

async function valueOf<Value>(result: Promise<CommandResult<Value, unknown>>): Promise<Value> {
  const answer = await result
  if (answer.ok) return answer.value
  throw answer.error
}
