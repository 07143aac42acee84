/*
 * Connects the app's windows to the ways out for links. The main view may stay on its bundled
 * pages; other addresses are resolved and become a navigation inside the app, a request to
 * LinkOpener or a warning. Pages announced by page-created take the simpler way through handOff,
 * which knows only the browser. The layer provides no service of its own: it is there for its
 * listeners.
 */
import { Effect, FiberSet, Layer } from "effect"
import { DesktopApp, listen } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { MainWindow } from "../main-window/MainWindow.ts"
import { pathOf, resolveMainViewLink } from "../navigation/mainViewDestination.ts"
import { Navigation } from "../navigation/Navigation.ts"
import { handOff } from "./handOff.ts"
import { keepInside } from "./keepInside.ts"
import { LinkOpener } from "./LinkOpener.ts"
import { isDesktopPage } from "./ownAddresses.ts"
import { shellFailureLog } from "./shellFailure.ts"

const logger = getLogger("links")

/** Takes links out of the app's windows to where they belong. */
export const outboundLinks = Layer.effectDiscard(
  Effect.gen(function* () {
    const app = yield* DesktopApp
    const { navigateToPath } = yield* Navigation
    const { requestOpenLink } = yield* LinkOpener
    const { page: mainPage } = (yield* MainWindow).mainWindowState.window
    // Page events arrive in plain callbacks, so each link runs in a fiber of this set. The fibers
    // are interrupted when the layer's scope closes.
    const run = yield* FiberSet.makeRuntime()

    const openExternalURL = Effect.fnUntraced(
      function* (rawURL: string, sourceUrl: string) {
        // An empty page names no destination, so it ends here without a warning.
        if (rawURL === "about:blank") return
        const destination = resolveMainViewLink(rawURL)
        if (!destination) logger.warn("Dropped a link that leads nowhere outside the app")
        else if (destination.kind === "bundled-app") yield* navigateToPath(pathOf(destination.url))
        else yield* requestOpenLink(destination.url.href, sourceUrl)
      },
      Effect.catch((error) =>
        Effect.sync(() => logger.warn("Could not open a link", { ...shellFailureLog(error) }))
      )
    )

    // The main view's address is read at the moment the link leaves, because it tells the user
    // later which page asked.
    keepInside(mainPage, isMainViewPage, (url) => void run(openExternalURL(url, mainPage.getURL())))
    yield* listen(app, "page-created", (page) =>
      keepInside(page, isDesktopPage, (url) => void handOff(app, page, url))
    )
  })
)

/** The service's own address of a page is none: the main view shows the page, but at the app's. */
function isMainViewPage(url: string): boolean {
  const destination = resolveMainViewLink(url)
  // The service's address of /code/p resolves to the same path at the app's origin. The two
  // strings differ, so this gives false, the navigation is stopped and openExternalURL goes to the
  // path instead.
  return destination?.kind === "bundled-app" && destination.url.href === url
}
