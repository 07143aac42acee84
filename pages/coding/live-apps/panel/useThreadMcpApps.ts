import { useMemo } from "react"
import { useCodeSession, listMcpAppParts } from "../../session/index.ts"
import type { CodeMcpAppPart } from "../../session/index.ts"

/** All apps of the open session, in the order in which they came. */
export function useThreadMcpApps(): readonly CodeMcpAppPart[] {
  const messages = useCodeSession().state?.messages
  return useMemo(() => listMcpAppParts(messages ?? []), [messages])
}
