/*
 * Makes the page's registry and connects it to sending: taking a chat's context reserves what
 * waits there and returns it as features, with the two ways to settle it.
 */
import { keepForAccount } from "../../../service/account-change/index.ts"
import { appContextSource } from "../../host/index.ts"
import { McpAppInteractionsRegistry } from "./McpAppInteractionsRegistry.ts"
import { registerMcpAppInteractions } from "./registerMcpAppInteractions.ts"

/** Of all chats of this page. Their next messages take along what it holds. */
export const chatAppInteractions = new McpAppInteractionsRegistry()

keepForAccount({ reset: () => chatAppInteractions.clear() })

appContextSource.take = (contextId) => {
  const interactions = chatAppInteractions.of({ surface: "chat", contextId })
  // Both callbacks below settle these same entries, which are found again by id.
  const entries = interactions.reserve()
  return {
    features: registerMcpAppInteractions(entries),
    accept: () => interactions.accept(entries),
    restore: () => interactions.restore(entries)
  }
}
