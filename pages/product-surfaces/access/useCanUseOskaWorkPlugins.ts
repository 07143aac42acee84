import type { UserSession } from "#shared/service/session.ts"
import { useAppSetting, useClientEnv } from "../../account/index.ts"

/** Whether work has plugins here: the service has to run them, and the organization to want them. */
export function useCanUseOskaWorkPlugins(session: UserSession | null): boolean {
  const isDeployed = useClientEnv("WORK_PLUGINS_ENABLED")
  const isWanted = useAppSetting("oskaWorkPluginsEnabled").value
  return session !== null && isDeployed && isWanted
}
