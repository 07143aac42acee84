import { useCallback, useSyncExternalStore } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"

const keyOf = (agentId: string): string => `@quorvel:agent:${agentId}:locally_updated_at`
const listeners = new Listeners()

/** Notes when this window has last saved the agent, as the service dated it. */
export function setAgentSavedAt(agentId: string, savedAt: Date | null): void {
  sessionStorage.setItem(keyOf(agentId), savedAt ? String(savedAt.getTime()) : "")
  listeners.tell()
}

/** An answer of the service that is older than this does not know of the window's last save. */
export function useAgentOfflineReconciliationStorage(
  agentId: string
): readonly [Date | null, (savedAt: Date | null) => void] {
  const text = useSyncExternalStore(listeners.subscribe, () =>
    sessionStorage.getItem(keyOf(agentId))
  )
  const set = useCallback((savedAt: Date | null) => setAgentSavedAt(agentId, savedAt), [agentId])
  return [parse(text), set]
}

const parse = (text: string | null): Date | null => (text ? new Date(Number(text)) : null)
