import type { App } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"

/** Serves the smaller pages and local files, and carries links into the app. */
export const FILE_PROTOCOL_SCHEME = "wendle"

/**
 * Programs that the assistant has written run there, each host a site of its own. After one that never
 * ended, no other starts at its host for some seconds: there are several, for each running program another.
 */
export const CANVAS_RENDERER_HOSTS: readonly string[] = Array.from(
  { length: 12 },
  (_, index) => `canvas-${index + 1}`
)

const logger = getLogger("app-origin")

/** Before the browser starts: it asks for the rights of a scheme only then. */
export function registerWendleScheme(app: App): void {
  app.registerScheme(FILE_PROTOCOL_SCHEME, {
    standard: true,
    secure: true,
    supportFetchAPI: true,
    corsEnabled: true,
    codeCache: true,
    guestHosts: CANVAS_RENDERER_HOSTS
  })
  logger.debug(`[Protocol] Registered scheme as privileged: ${FILE_PROTOCOL_SCHEME}://`)
}
