/*
 * Takes a link to one of three ends: a sign-in callback, a connector's callback or a page of the
 * app. handleURL parses the address and dispatchURL tries the ends in that order, so both
 * callbacks are picked out before a path is compared with the app's pages. A connector's callback
 * goes on either as a message to the open page or as an address for the user's browser.
 */
import { Context, Effect, Layer } from "effect"
import { isCutShort, matchSurfaceHref } from "#shared/desktop/navigation/index.ts"
import { NavigationChannels } from "#shared/desktop/shell/channels.ts"
import { DesktopApp } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { LinkOpenFeedback } from "../links/LinkOpenFeedback.ts"
import { openExternalSafely } from "../links/openExternalSafely.ts"
import { MainWindow } from "../main-window/MainWindow.ts"
import { isTrustedWendleURL } from "../navigation/mainViewDestination.ts"
import { Navigation } from "../navigation/Navigation.ts"
import { appLinkPath } from "./appLinkPath.ts"
import {
  CONNECTOR_CALLBACK_RETURN_TO_PARAM,
  getConnectorAuthResult,
  getConnectorCallbackTarget,
  isConnectorCallbackURL
} from "./connectorCallback.ts"

const logger = getLogger("deep-links")

export interface DeepLinkAreas {
  /**
   * Asked again for each link to a page; while it is false, the path is only held.
   */
  readonly hasAuthSession: () => boolean
  /** Finishes a sign-in that went through the user's browser. */
  readonly handleAuthCallback: (url: URL) => void
}

/** Links of the app's own scheme, from a start of the app or from the system. */
export class DeepLinks extends Context.Service<
  DeepLinks,
  { readonly handleURL: (rawURL: string) => Effect.Effect<void> }
>()("shell/DeepLinks") {
  static readonly layer = ({ hasAuthSession, handleAuthCallback }: DeepLinkAreas) =>
    Layer.effect(
      DeepLinks,
      Effect.gen(function* () {
        const app = yield* DesktopApp
        const { mainWindowState, revealMainView } = yield* MainWindow
        const { holdLaunchPath, navigateToPath, showApp } = yield* Navigation
        const feedback = yield* LinkOpenFeedback

        const handleConnectorCallback = Effect.fnUntraced(function* (deepLinkUrl: URL) {
          // The main view is brought up before its page is read, as that page takes the result and
          // its address serves when the link gives no usable path to return to.
          yield* revealMainView
          const page = mainWindowState.getWebContents()
          const target = getConnectorCallbackTarget(deepLinkUrl, page?.getURL() ?? "")
          if (!target) {
            logger.error("Blocked connector callback navigation to invalid URL")
            return
          }
          // The page is told by a message and nothing is loaded, so it stays where it is. If there
          // is no page or main frame, nothing is posted.
          if (target.kind === "bundled-app") {
            const result = getConnectorAuthResult(deepLinkUrl)
            page?.mainFrame?.post(NavigationChannels.CONNECTOR_AUTH_RESULT, result)
            return
          }
          const resolved = new URL(target.url)
          // `set` replaces a parameter of the same name in the return path, so the link's value
          // wins. From `return_to=/api/connected?a=1` and `integration_id=7` comes
          // "/api/connected?a=1&integration_id=7".
          for (const [name, value] of deepLinkUrl.searchParams) {
            if (name !== CONNECTOR_CALLBACK_RETURN_TO_PARAM) resolved.searchParams.set(name, value)
          }
          // Checked after the parameters are added, so the address that is checked is the very one
          // that is opened.
          if (!isTrustedWendleURL(resolved)) {
            logger.error("Blocked connector callback navigation to untrusted URL", {
              resolved: resolved.href
            })
            return
          }
          yield* Effect.promise(() => openExternalSafely(app, resolved.href))
        })

        const dispatchURL = Effect.fnUntraced(function* (url: URL) {
          if (isAuthCallbackURL(url)) {
            logger.debug("Handling auth callback")
            handleAuthCallback(url)
            return
          }
          logger.debug("Handling deep link", { path: url.pathname })
          if (isConnectorCallbackURL(url)) {
            yield* handleConnectorCallback(url)
            return
          }
          const path = appLinkPath(url)
          // The app is shown even when the link leads nowhere, and the user is told whether the
          // link was cut short or names no page.
          if (!matchSurfaceHref(path)) {
            logger.debug("Showing the app for a deep link to no app page")
            yield* showApp
            const outcome = isCutShort(path) ? "incomplete" : "missing"
            yield* feedback.report({ outcome, scheme: url.protocol })
            return
          }
          // Held before the session is looked at, so that without one the path waits until
          // somebody has signed in. With a session the app goes there right away.
          holdLaunchPath(path)
          if (hasAuthSession()) yield* navigateToPath(path)
        })

        return DeepLinks.of({
          handleURL: (rawURL) => {
            const url = URL.parse(rawURL)
            // Both branches return an effect, so the link is parsed at the call but acted on only
            // when the caller runs the effect.
            if (url) return dispatchURL(url)
            return Effect.sync(() => logger.warn("Dropped a deep link that is no address"))
          }
        })
      })
    )
}

/** In a scheme that browsers do not know, "auth" of `wendle://auth/provider` is the host. */
function isAuthCallbackURL({ host, pathname }: URL): boolean {
  return (
    host === "auth" || pathname === "/auth/provider" || pathname === "/auth/session-token-exchange"
  )
}
