import type { McpAppInteractionEntry } from "#shared/records/mcp-apps/AppInteractions.ts"
import {
  acceptMcpAppInteractions,
  reserveMcpAppInteractions,
  restoreMcpAppInteractions,
  updateMcpAppInteractions,
  type McpAppInteractionsState,
  type McpAppInteractionsUpdate
} from "./mcpAppInteractionsState.ts"

/** In characters. More would leave the model no room for the chat itself. */
const MAX_CONTEXT_LENGTH = 32_000

export interface McpAppContextInteractions {
  readonly update: (
    update: McpAppInteractionsUpdate,
    mode: "append" | "replace"
  ) => "taken" | "too-large"
  /** For a message that is being sent: call `accept` or `restore` with what came of it. */
  readonly reserve: () => readonly McpAppInteractionEntry[]
  readonly accept: (entries: readonly McpAppInteractionEntry[]) => void
  readonly restore: (entries: readonly McpAppInteractionEntry[]) => void
}

/** What people did in apps since their last message, by the conversation in which they did it. */
export class McpAppInteractionsRegistry {
  readonly #states = new Map<string, McpAppInteractionsState>()

  of({
    surface,
    contextId
  }: {
    readonly surface: string
    readonly contextId: string
  }): McpAppContextInteractions {
    const key = `${surface}:${contextId}`
    const read = () => this.#states.get(key) ?? new Map()
    return {
      update: (update, mode) => {
        const length = update.content.reduce((sum, { text }) => sum + text.length, 0)
        if (length > MAX_CONTEXT_LENGTH) return "too-large"
        const next = updateMcpAppInteractions(read(), update, mode, crypto.randomUUID())
        this.#states.set(key, next)
        return "taken"
      },
      reserve: () => {
        const { state, entries } = reserveMcpAppInteractions(read())
        this.#states.set(key, state)
        return entries
      },
      accept: (entries) => this.#states.set(key, acceptMcpAppInteractions(read(), entries)),
      restore: (entries) => this.#states.set(key, restoreMcpAppInteractions(read(), entries))
    }
  }

  clear(): void {
    this.#states.clear()
  }
}
