import type { App } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"

/** Serves the smaller pages and local files, and carries links into the app. */
export const FILE_PROTOCOL_SCHEME = "wendle"

const logger = getLogger("app-origin")

/** Before the browser starts: it asks for the rights of a scheme only then. */
export function registerWendleScheme(app: App): void {
  app.registerScheme(FILE_PROTOCOL_SCHEME, {
    standard: true,
    secure: true,
    supportFetchAPI: true,
    corsEnabled: true,
    codeCache: true
  })
  logger.debug(`[Protocol] Registered scheme as privileged: ${FILE_PROTOCOL_SCHEME}://`)
}
