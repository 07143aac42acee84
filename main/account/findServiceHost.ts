import type { PrivateHost } from "#desktop-shell"
import { readFileSync } from "node:fs"
import { getResolvedDesktopConfig } from "./getResolvedDesktopConfig.ts"

/**
 * Where the service is, when its name alone does not lead there: at `OSKA_SERVICE_ADDRESS`, with a
 * certificate for which the one in the file `OSKA_SERVICE_AUTHORITY` vouches.
 */
export function findServiceHost(env: NodeJS.ProcessEnv): readonly PrivateHost[] {
  const { OSKA_SERVICE_ADDRESS: address, OSKA_SERVICE_AUTHORITY: authorityFile } = env
  if (!address || !authorityFile) return []
  const name = new URL(getResolvedDesktopConfig().wendleURL).hostname
  return [{ name, address, authority: readFileSync(authorityFile, "utf8") }]
}
