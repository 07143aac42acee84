import { useMemo } from "react"
import { useSivoStructuralSharing } from "../../../base/design-system/index.ts"
import { useThreadMcpApps } from "./useThreadMcpApps.ts"

/** The calls of apps that have ended. Empty until the session is read. */
export function useSettledMcpAppIds(): ReadonlySet<string> {
  const ids = useSivoStructuralSharing(
    useThreadMcpApps().flatMap(({ toolCall, status }) => (status === "running" ? [] : toolCall.id))
  )
  return useMemo(() => new Set(ids), [ids])
}
