/*
 * Tells from the list of hosts whether one of them is local, and reports loading and failure as
 * states of their own.
 */
import { useCodeQuery, useOptionalCodeTRPC } from "../../../service/code-procedures/index.ts"

export type LocalPluginsHostState = "unavailable" | "loading" | "error" | "available"

/** Whether something on this machine keeps plugins. */
export function useLocalPluginsHost({
  isEnabled = true
}: { readonly isEnabled?: boolean } = {}): LocalPluginsHostState {
  const hasCode = useOptionalCodeTRPC() !== null
  // Called before any return, as hooks must be; `isEnabled` goes into the query instead.
  const { data, isError } = useCodeQuery(({ hosts }) => hosts.list.queryOptions({}), { isEnabled })
  if (!isEnabled || !hasCode) return "unavailable"
  // Data comes before the error, so a list that is at hand still counts when `isError` is set as
  // well.
  if (data) return data.hosts.some(keepsLocalPlugins) ? "available" : "unavailable"
  return isError ? "error" : "loading"
}

const keepsLocalPlugins = ({ kind }: { readonly kind: string }): boolean => kind === "local"
