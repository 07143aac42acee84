import { useAccountId, useAuthenticatedSession } from "../../../service/account/index.ts"

/** Whose tabs they are. The chief has the same id in each workspace, and other threads. */
export function useBotPanelsScope(botId: string) {
  const accountId = useAccountId()
  const { workspace } = useAuthenticatedSession().session
  const scopeId = `${accountId} ${workspace.id} ${botId}`
  return { scopeId, storageKey: `bot panels ${scopeId}` }
}
