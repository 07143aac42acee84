import { useMemo } from "react"
import { useCodeSession } from "../../live-session/useCodeSession.ts"
import type { CodeMcpAppPart } from "../../transcript/displayParts.ts"
import { listMcpAppParts } from "../../transcript/mcpApps.ts"

/** All apps of the open session, in the order in which they came. */
export function useThreadMcpApps(): readonly CodeMcpAppPart[] {
  const messages = useCodeSession().state?.messages
  return useMemo(() => listMcpAppParts(messages ?? []), [messages])
}
