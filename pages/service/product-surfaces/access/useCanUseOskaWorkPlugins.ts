/*
 * Joins the client's environment flag, the session and the organization's setting into one answer,
 * which is false without a session.
 */
import type { UserSession } from "#shared/service/session.ts"
import { useAppSetting, useClientEnv } from "../../account/index.ts"
import { canUseOskaWorkPlugins } from "./canUseOskaWorkPlugins.ts"

/** Whether work has plugins here. */
export function useCanUseOskaWorkPlugins(session: UserSession | null): boolean {
  const isDeployed = useClientEnv("WORK_PLUGINS_ENABLED")
  return canUseOskaWorkPlugins(isDeployed, session, useAppSetting("oskaWorkPluginsEnabled"))
}
