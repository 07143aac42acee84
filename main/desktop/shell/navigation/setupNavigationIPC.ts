import { Schema } from "effect"
import type { App, ChannelEvent } from "#desktop-shell"
import { SurfaceAvailability } from "#shared/desktop/navigation/surfaceAvailability.ts"
import { NavigationChannels } from "#shared/desktop/shell/channels.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { openExternalSafely } from "../links/openExternalSafely.ts"
import { resolveMainViewLink } from "./mainViewDestination.ts"
import { setSurfaceAvailability } from "./surfaceAvailability.ts"

const logger = getLogger("navigation")
const isSurfaceAvailability = Schema.is(SurfaceAvailability)

/** What the main view asks and tells about where it goes. `isMainView` knows it from other pages. */
export function setupNavigationIPC(
  app: Pick<App, "channels" | "links">,
  isMainView: (event: ChannelEvent) => boolean
): void {
  app.channels.handle(NavigationChannels.RESOLVE_APP_NAVIGATION, (event, href) =>
    typeof href === "string" && isMainView(event)
      ? resolveBundledURLOrOpenInBrowser(app, href)
      : null
  )
  app.channels.on(NavigationChannels.SET_SURFACE_AVAILABILITY, (event, availability) => {
    if (!isMainView(event)) return
    if (isSurfaceAvailability(availability)) setSurfaceAvailability(availability)
    else logger.error("Invalid surface availability payload")
  })
}

/** The app's own address for a link of its pages. Any other link opens in the browser. */
async function resolveBundledURLOrOpenInBrowser(
  app: Pick<App, "links">,
  href: string
): Promise<string | null> {
  const destination = resolveMainViewLink(href)
  if (destination?.kind === "bundled-app") return destination.url.href
  if (destination) await openExternalSafely(app, destination.url.href)
  return null
}
