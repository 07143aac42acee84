import type { McpAppInteractionEntry } from "#shared/records/mcp-apps/AppInteractions.ts"
import { keepForAccount } from "../../service/account-change/index.ts"
import { chatAppInteractions } from "../../talk/live-apps/index.ts"
import { buildMcpAppMessageContext } from "./buildMcpAppMessageContext.ts"
import { sessionAppContext } from "./sessionAppContext.ts"

interface Taken {
  readonly sessionId: string
  readonly entries: readonly McpAppInteractionEntry[]
}
/** By the key of the message that carries them. */
const taken = new Map<string, Taken>()
keepForAccount({ reset: () => taken.clear() })

const contextOf = (contextId: string) => chatAppInteractions.of({ surface: "code", contextId })

/** From now on messages take along what people do in apps. */
export function carryAppContext(): void {
  sessionAppContext.current ??= {
    take(sessionId, idempotencyKey) {
      const interactions = contextOf(sessionId)
      const entries = interactions.reserve()
      // A message that does not arrive must not take them away from the next one.
      interactions.restore(entries)
      if (entries.length > 0) taken.set(idempotencyKey, { sessionId, entries })
      return buildMcpAppMessageContext(entries)
    },
    acceptSubmission(idempotencyKey) {
      const { sessionId, entries } = taken.get(idempotencyKey) ?? {}
      if (sessionId === undefined || !entries) return
      taken.delete(idempotencyKey)
      contextOf(sessionId).accept(entries)
    }
  }
}
