import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"
import { NavigationChannels } from "#shared/desktop/shell/channels.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { ConnectorAuthResult } from "#shared/records/connectors/ConnectorAuthResult.ts"

type AppNavigation = Pick<
  DesktopAPI,
  "navigateApp" | "onConnectorAuthResult" | "onNavigateToPath" | "setSurfaceAvailability"
>

/** Lets the main process take the page to places of the app, and the page ask where a link leads. */
export function createAppNavigation(): AppNavigation {
  const listeners = new Listeners<[path: string]>()
  desktopShell.on(NavigationChannels.NAVIGATE_TO_PATH, ({ data }) => {
    const path = data as string
    // The page may have no router yet.
    if (listeners.size === 0) location.assign(path)
    listeners.tell(path)
  })
  const authListeners = new Listeners<[result: ConnectorAuthResult]>()
  desktopShell.on(NavigationChannels.CONNECTOR_AUTH_RESULT, ({ data }) => {
    authListeners.tell(data as ConnectorAuthResult)
  })
  return {
    onConnectorAuthResult: authListeners.subscribe,
    onNavigateToPath: listeners.subscribe,
    async navigateApp(target, method) {
      const url = await desktopShell.invoke(NavigationChannels.RESOLVE_APP_NAVIGATION, target)
      // Any other link has left the app already.
      if (typeof url === "string") location[method === "push" ? "assign" : "replace"](url)
    },
    setSurfaceAvailability(availability) {
      desktopShell.send(NavigationChannels.SET_SURFACE_AVAILABILITY, availability)
    }
  }
}
