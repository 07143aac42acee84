import { parseWebUrl } from "#shared/desktop/links/index.ts"
import { desktopApi } from "../../../base/desktop-api/index.ts"
import { useClientEnv } from "../../../service/account/index.ts"
import {
  buildConnectorAuthDesktopCallbackUrl,
  buildConnectorRedirectUrl
} from "./connectorRedirects.ts"

interface ConnectorOAuthRedirect {
  /** Where the service sends the browser after the sign-in. */
  readonly buildAppUrl: (returnUrl: string, connectorName: string) => string
  /** Fails when nothing could be opened. */
  readonly openAuthUrl: (authUrl: string) => Promise<void>
}

/** People sign in to a connector in their own browser, and come back from there. */
export function useConnectorOAuthRedirect(): ConnectorOAuthRedirect {
  const remoteWendleUrl = useClientEnv("WENDLE_URL")
  const externalAuth = useExternalAuth()
  return {
    buildAppUrl(returnUrl, connectorName) {
      const callback = { remoteWendleUrl, returnPath: returnUrl }
      return buildConnectorRedirectUrl(
        externalAuth?.buildCallbackUrl(callback) ?? returnUrl,
        connectorName
      )
    },
    async openAuthUrl(authUrl) {
      // A connector's server has chosen it, and another scheme would start a program.
      if (!parseWebUrl(authUrl)) throw new Error("The sign-in is on no web page")
      if (externalAuth) await externalAuth.openAuthUrl(authUrl)
      else location.assign(authUrl)
    }
  }
}

/** Null where the page is in a browser itself. */
export function useExternalAuth() {
  const desktop = desktopApi
  const scheme = desktop?.scheme
  if (!scheme) return null
  return {
    buildCallbackUrl: (callback: {
      readonly remoteWendleUrl: string
      readonly returnPath: string
    }) => buildConnectorAuthDesktopCallbackUrl({ ...callback, scheme }),
    // A window that the page opens itself is refused when the press was a while ago.
    async openAuthUrl(authUrl: string): Promise<void> {
      const outcome = await desktop.openLink(authUrl, "chat")
      if (!outcome.startsWith("opened")) throw new Error(`The sign-in was not opened: ${outcome}`)
    }
  }
}
