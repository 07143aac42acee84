import type { Access } from "../../account/index.ts"

/** The service has to run plugins, and the organization to want them. */
export const canUseOskaWorkPlugins = (
  isDeployed: boolean,
  session: Access["session"] | null,
  isWanted: Access["settings"]["oskaWorkPluginsEnabled"]
): boolean => session !== null && isDeployed && isWanted.value
