import type { App } from "#desktop-shell"
import { CANVAS_RENDERER_HOSTS, FILE_PROTOCOL_SCHEME } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"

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
