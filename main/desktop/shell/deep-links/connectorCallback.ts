import type { ConnectorAuthResult } from "#shared/records/connectors/ConnectorAuthResult.ts"
import { getResolvedDesktopConfig } from "../../../service/account/index.ts"
import { readDesktopRoute } from "../app-origin/desktopApp.ts"
import { classifyMainViewDestination, type Destination } from "../navigation/mainViewDestination.ts"
import { appLinkPath } from "./appLinkPath.ts"

/** Under this name the page gave the service the path to come back to. */
export const CONNECTOR_CALLBACK_RETURN_TO_PARAM = "return_to"

export function isConnectorCallbackURL(url: URL): boolean {
  return /^\/connections\/oauth\/callback(?:[?#]|$)/.test(appLinkPath(url))
}

export function getConnectorAuthResult({ searchParams }: URL): ConnectorAuthResult {
  const connectorId = searchParams.get("integration_id")
  if (!connectorId) return { outcome: "none" }
  if (searchParams.has("error")) return { outcome: "error", connectorId }
  if (searchParams.get("success") === "true") return { outcome: "success", connectorId }
  return { outcome: "none" }
}

/** Where the sign-in was begun: the link says it, else the page that the main view shows. */
export function getConnectorCallbackTarget(
  deepLinkUrl: URL,
  sourceUrl: string
): Destination | null {
  const returnTo = deepLinkUrl.searchParams.get(CONNECTOR_CALLBACK_RETURN_TO_PARAM)
  if (returnTo !== null && isRelativeReturnTo(returnTo)) {
    const destination = classifyMainViewDestination(returnTo)
    if (destination?.kind !== "external") return destination
    // A path that is no page of the app is one of the service.
    return { kind: "external", url: new URL(returnTo, getResolvedDesktopConfig().wendleURL) }
  }
  const source = readDesktopRoute(sourceUrl)
  return source ? { kind: "bundled-app", url: source } : classifyMainViewDestination("/connections")
}

/** A path on the same host; parsers skip control characters and read a backslash as a slash. */
function isRelativeReturnTo(path: string): boolean {
  return /^\/(?!\/)[^\\\p{Cc}]*$/u.test(path)
}
