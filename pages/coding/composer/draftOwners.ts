import { useSivoStableCallback } from "../../base/design-system/index.ts"
import { useAccountId, useSession } from "../../service/account/index.ts"
import { composerDrafts, moveChatDraft } from "../../talk/composer/index.ts"
import { getSessionDraftName } from "./draftNames.ts"

const owners = new Map<string, object>()

/**
 * Of the account's draft of this name, as long as the page stays. Whoever comes back while a message or a file
 * is on its way finds it as far as it is, and whoever writes there when it has failed gets it back.
 */
export function useDraftOwner(draftName: string): object {
  const key = `${useAccountId()} ${draftName}`
  const owner = owners.get(key) ?? {}
  owners.set(key, owner)
  return owner
}

/** A session that has begun on this page gets its id later. What was written in it until then goes along. */
export function useMoveSessionDraft(): (startedAs: string, sessionId: string) => void {
  const accountId = useAccountId()
  const account = useSession()?.session
  return useSivoStableCallback((startedAs: string, sessionId: string) => {
    const from = getSessionDraftName(startedAs)
    const to = getSessionDraftName(sessionId)
    const owner = owners.get(`${accountId} ${from}`)
    if (owner) {
      owners.set(`${accountId} ${to}`, owner)
      moveChatDraft(owner, to)
      return
    }
    const store = account && composerDrafts(account)
    const kept = store?.read(from)
    if (!store || !kept) return
    store.forget(from)
    store.write(to, kept)
  })
}
