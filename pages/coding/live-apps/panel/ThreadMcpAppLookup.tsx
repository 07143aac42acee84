import { useEffect, useEffectEvent } from "react"
import type { CodeMcpAppPart } from "../../session/index.ts"
import { useThreadMcpApps } from "./useThreadMcpApps.ts"

export interface ThreadMcpAppLookupProps {
  readonly toolCallId: string
  /** Null while the session is not read, and for an app that is no longer in it. */
  readonly onChange: (found: FoundMcpApp | null) => void
}

export interface FoundMcpApp {
  readonly toolCallId: string
  readonly part: CodeMcpAppPart
}

/** Follows the app of one call, and shows nothing itself. */
export function ThreadMcpAppLookup({ toolCallId, onChange }: ThreadMcpAppLookupProps): null {
  const part = useThreadMcpApps().find(({ toolCall }) => toolCall.id === toolCallId)
  const tell = useEffectEvent(onChange)
  useEffect(() => {
    tell(part ? { toolCallId, part } : null)
    return () => tell(null)
  }, [toolCallId, part])
  return null
}
