import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"
import { NavigationChannels } from "#shared/desktop/shell/channels.ts"
import type { ConnectorAuthResult } from "#shared/records/connectors/ConnectorAuthResult.ts"

type AppNavigation = Pick<
  DesktopAPI,
  "navigateApp" | "onConnectorAuthResult" | "onNavigateToPath" | "setSurfaceAvailability"
>

/** Lets the main process take the page to places of the app, and the page ask where a link leads. */
export function createAppNavigation(): AppNavigation {
  const listeners = new Set<(path: string) => void>()
  desktopShell.on(NavigationChannels.NAVIGATE_TO_PATH, ({ data }) => {
    const path = data as string
    // The page may have no router yet.
    if (listeners.size === 0) location.assign(path)
    for (const listener of listeners) listener(path)
  })
  const authListeners = new Set<(result: ConnectorAuthResult) => void>()
  desktopShell.on(NavigationChannels.CONNECTOR_AUTH_RESULT, ({ data }) => {
    for (const listener of authListeners) listener(data as ConnectorAuthResult)
  })
  return {
    onConnectorAuthResult(listener) {
      authListeners.add(listener)
      return () => void authListeners.delete(listener)
    },
    onNavigateToPath(listener) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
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
