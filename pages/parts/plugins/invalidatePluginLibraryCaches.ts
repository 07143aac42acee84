import type { QueryClient } from "@tanstack/react-query"
import type { AppRouteContext } from "../../service/routes/index.ts"

/** Reads the user's plugins again where they are shown, and before they are shown next. */
export async function invalidatePluginLibraryCaches({
  queryClient,
  procedureUtils: { plugins }
}: {
  readonly queryClient: QueryClient
  readonly procedureUtils: Pick<AppRouteContext["procedureUtils"], "plugins">
}): Promise<void> {
  await Promise.all([
    queryClient.invalidateQueries(plugins.list.queryFilter()),
    queryClient.invalidateQueries(plugins.get.queryFilter())
  ])
}
