import { useQuery } from "@tanstack/react-query"
import type { Plugin } from "#shared/service/plugins.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"

/** All messages of a chat ask for the same list. */
const LIBRARY_PLUGINS_STALE_MS = 5 * 60 * 1000

/** The plugins that the user has at the service, once they are known. */
export function useLibraryPlugins({
  isEnabled
}: {
  readonly isEnabled: boolean
}): readonly Plugin[] | undefined {
  const { data } = useQuery(
    procedureUtils.plugins.list.queryOptions(undefined, {
      enabled: isEnabled,
      staleTime: LIBRARY_PLUGINS_STALE_MS
    }),
    queryClient
  )
  return data?.plugins
}
