/*
 * Tells whether an app of a local server can be shown in the present session, and gives out a
 * target only once support is certain.
 */
import { useSessionThreadHost } from "../session/index.ts"
import { useSurfaceLocalMcpAppSupport } from "./useLocalMcpAppSupport.ts"

/** A server that the session's machine runs. */
export interface ServerMcpAppTarget {
  readonly sessionId: string
  readonly server: string
}

export type CodeServerMcpApp =
  | { readonly type: "unsupported" | "resolving" }
  | { readonly type: "supported"; readonly target: ServerMcpAppTarget }

export function useCodeServerMcpApp({ server }: { readonly server: string }): CodeServerMcpApp {
  const { sessionId } = useSessionThreadHost()
  const type = useSurfaceLocalMcpAppSupport()
  // Without a session no target can be made, whatever the support says.
  if (sessionId === null) return { type: "unsupported" }
  return type === "supported" ? { type, target: { sessionId, server } } : { type }
}
