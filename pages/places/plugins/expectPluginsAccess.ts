/*
 * Throws the router's not-found error unless the client environment, the session and the user's
 * setting together allow plugins. The environment is fetched only if it isn't cached yet.
 */
import { notFound } from "@tanstack/react-router"
import { canUseOskaWorkPlugins } from "../../service/product-surfaces/index.ts"
import type { AppRouteContext } from "../../service/routes/index.ts"

/** Where there are no plugins, their pages are not there either. */
export async function expectPluginsAccess({
  access: { session, settings },
  queryClient,
  procedureUtils
}: AppRouteContext): Promise<void> {
  const env = await queryClient.ensureQueryData(procedureUtils.client.env.queryOptions())
  const { oskaWorkPluginsEnabled: isWanted } = settings
  if (!canUseOskaWorkPlugins(env.WORK_PLUGINS_ENABLED, session, isWanted)) throw notFound()
}
