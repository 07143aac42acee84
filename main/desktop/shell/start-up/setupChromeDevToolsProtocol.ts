/*
 * Passes a debugging port from the start settings on to the browser as command line switches, then
 * logs the address it asked for; a null port ends it before any switch is set.
 */
import type { App } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { StartSettings } from "./readStartSettings.ts"

const logger = getLogger("start-up")

/** Before the browser starts. Without a port nothing is open. */
export function setupChromeDevToolsProtocol(
  app: App,
  { remoteDebuggingPort: port, remoteAllowOrigins }: StartSettings
): void {
  if (port === null) return
  const address = "127.0.0.1"
  app.appendSwitch("remote-debugging-port", port)
  app.appendSwitch("remote-debugging-address", address)
  // Several origins share the one switch, separated by commas; an empty list leaves the switch
  // out.
  if (remoteAllowOrigins.length > 0) {
    app.appendSwitch("remote-allow-origins", remoteAllowOrigins.join(","))
  }
  logger.info("Chrome DevTools Protocol configured", {
    port,
    address,
    url: `http://${address}:${port}`,
    note: "port may collide"
  })
}
