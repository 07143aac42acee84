import { useEffect } from "react"
import { isOptimisticSessionId } from "../../../coding/session-records/index.ts"
import { useCodeTRPCClient } from "../../../service/code-procedures/index.ts"

interface ArtifactSync {
  readonly sessionId: string | undefined
  readonly enabled: boolean
}

/** Pull requests change elsewhere. Whoever comes back to the window sees them as they are now. */
export function useSyncSessionArtifactsOnActivation({ sessionId, enabled }: ArtifactSync): void {
  const { sessions } = useCodeTRPCClient()
  const syncedId =
    enabled && sessionId !== undefined && !isOptimisticSessionId(sessionId) ? sessionId : null
  useEffect(() => {
    if (syncedId === null) return undefined
    // The next time tries again.
    const sync = () => void sessions.syncArtifacts.mutate({ sessionId: syncedId }).catch(() => {})
    sync()
    addEventListener("focus", sync)
    return () => removeEventListener("focus", sync)
  }, [sessions, syncedId])
}
