import { getResolvedDesktopConfig } from "./getResolvedDesktopConfig.ts"
import type { DesktopConfig } from "./server/RuntimeConfig.ts"

/** The address of something that the service has. `path` has no slash in front. */
export function resolveServiceURL(
  path: string,
  { wendleURL }: Pick<DesktopConfig, "wendleURL"> = getResolvedDesktopConfig()
): URL {
  // The service's own address may carry a path, which stays only with a slash at its end.
  return new URL(path, wendleURL.endsWith("/") ? wendleURL : `${wendleURL}/`)
}

/** Where the service answers procedures. */
export const resolveProceduresURL = (): URL => resolveServiceURL("api/trpc")
