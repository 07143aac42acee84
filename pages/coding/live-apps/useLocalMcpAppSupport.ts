/*
 * Answers in two chained queries: the session yields its projectId, and only then are the
 * capabilities of its host asked for. The second hook feeds the first with the session of the
 * surrounding thread.
 */
import { useCodeQuery } from "../../service/code-procedures/index.ts"
import { useHasCodeFeature } from "../session-lists/index.ts"
import { useSessionThreadHost } from "../session/index.ts"
import type { LocalMcpAppSupport } from "../session/index.ts"

/** Whether apps of the session's own servers can be shown. Null while the session is being made. */
export function useLocalMcpAppSupport(sessionId: string | null): LocalMcpAppSupport {
  // The feature hook stands on the left of the && so that it runs on each render, whatever
  // sessionId is.
  const isEnabled = useHasCodeFeature("local-mcp-apps") && sessionId !== null
  const { data: session } = useCodeQuery(
    ({ sessions }) => sessions.byId.queryOptions({ id: sessionId ?? "" }),
    { isEnabled }
  )
  const projectId = session?.projectId
  const { data: capabilities, isError } = useCodeQuery(
    ({ hosts }) => hosts.capabilities.queryOptions({ projectId, sessionId: sessionId ?? "" }),
    { isEnabled: isEnabled && projectId !== undefined, staleTime: CAPABILITIES_STALE_MS }
  )
  // Must come before the check for capabilities: a disabled query has none either and would read
  // as "resolving".
  if (!isEnabled || isError) return "unsupported"
  if (!capabilities) return "resolving"
  return capabilities.supportsMcpServerApps ? "supported" : "unsupported"
}

const CAPABILITIES_STALE_MS = 5 * 60_000

export const useSurfaceLocalMcpAppSupport = (): LocalMcpAppSupport =>
  useLocalMcpAppSupport(useSessionThreadHost().sessionId)
