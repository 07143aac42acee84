import type { McpAppControllerPart } from "../../talk/live-apps/index.ts"
import type { CodeMcpAppPart } from "../session/index.ts"
import { toBridgeToolCall } from "./toBridgeToolCall.ts"

const known = new WeakMap<CodeMcpAppPart, McpAppControllerPart>()

/** An app of a session as views of live apps know it. The same part gives the same object. */
export function toControllerPart(part: CodeMcpAppPart, sessionId: string): McpAppControllerPart {
  const before = known.get(part)
  if (before?.context.contextId === sessionId) return before
  const { type, uri, provider, toolCall } = part
  const made: McpAppControllerPart = {
    type,
    uri,
    integrationId: provider?.integrationId ?? provider?.server ?? toolCall.integration?.id ?? "",
    ...(provider && { provider }),
    toolCall: toBridgeToolCall(part),
    context: { surface: "code", contextId: sessionId }
  }
  known.set(part, made)
  return made
}
