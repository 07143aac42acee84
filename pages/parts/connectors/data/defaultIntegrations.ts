import { z } from "zod"
import { USER_SESSION_QUERY_KEY } from "../../../service/account/index.ts"
import { queryClient } from "../../../service/query/index.ts"

const idsSchema = z.array(z.string())

/** The connectors that new chats begin with, by their ids. */
export function readDefaultIntegrations(): readonly string[] {
  try {
    return idsSchema.parse(JSON.parse(localStorage.getItem(getStorageKey()) ?? "[]"))
  } catch {
    return []
  }
}

export const persistSelectedIntegrations = (ids: readonly string[]): void =>
  localStorage.setItem(getStorageKey(), JSON.stringify(ids))

/** Whoever connects a service wants to use it. Until it can be called, no chat shows it. */
export function addDefaultIntegration(id: string): void {
  const ids = readDefaultIntegrations()
  if (!ids.includes(id)) persistSelectedIntegrations([...ids, id])
}

/** Accounts that share this computer share no connectors. */
function getStorageKey(): string {
  const session = queryClient.getQueryData(USER_SESSION_QUERY_KEY)
  return `default-integrations ${session?.organization.id} ${session?.user.id}`
}
