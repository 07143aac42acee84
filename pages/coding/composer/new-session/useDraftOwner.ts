import { useAccountId } from "../../../service/account/index.ts"

const owners = new Map<string, object>()

/**
 * Of the account's draft of this name, as long as the page stays. Whoever comes back while a message is on its
 * way finds the field without it, and whoever writes there when it has failed gets it back.
 */
export function useDraftOwner(draftName: string): object {
  const key = `${useAccountId()} ${draftName}`
  const owner = owners.get(key) ?? {}
  owners.set(key, owner)
  return owner
}
