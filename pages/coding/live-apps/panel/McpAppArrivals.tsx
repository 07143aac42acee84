import { useEffect, useEffectEvent, useState } from "react"
import type { CodeMcpAppPart } from "../../session/index.ts"
import { findArrivedApp } from "./findArrivedApp.ts"
import { useSettledMcpAppIds } from "./useSettledMcpAppIds.ts"

export interface McpAppArrivalsProps {
  readonly mcpAppParts: readonly CodeMcpAppPart[]
  readonly onArrival: (part: CodeMcpAppPart) => void
  /** The call of the app that the user has opened. */
  readonly pickedKey: string
}

/** Opens apps that arrive while the session is followed, and shows nothing itself. */
export function McpAppArrivals({
  mcpAppParts: parts,
  onArrival,
  pickedKey
}: McpAppArrivalsProps): null {
  const settledIds = useSettledMcpAppIds()
  const [knownIds] = useState(() => new Set(parts.map(({ toolCall }) => toolCall.id)))
  const arrived = findArrivedApp({ parts, knownIds, settledIds, pickedKey })
  const open = useEffectEvent(onArrival)
  useEffect(() => {
    if (arrived) open(arrived)
  }, [arrived])
  return null
}
