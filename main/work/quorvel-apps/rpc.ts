/*
 * Serves the RPCs for app views out of one map from view id to AppView. A subscription to a view
 * opens it, puts its statuses into a queue, and closes it when the subscription's scope ends; the
 * other calls look the view up by its id and find nothing once it is closed. Views of one user
 * share a session, and what their pages send over its two channels is handed to the view that it
 * came from.
 */
import { Effect, FiberSet, Queue, Stream, type Cause } from "effect"
import type { KeyInput, Page, Session } from "#desktop-shell"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { parseQuorvelAppEmbed } from "#shared/desktop/links/parseQuorvelAppEmbed.ts"
import {
  QuorvelAppRpcs,
  QuorvelAppWebMcpFailed,
  type AppViewStatus
} from "#shared/desktop/quorvel-apps/rpc.ts"
import { WebMcpChannels } from "#shared/desktop/quorvel-apps/webMcpMessages.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { Subscription } from "../../base/rpc/index.ts"
import {
  findNativeViewCommand,
  MainFindBar,
  nativeViewBounds,
  offerViewZoom,
  restrictSession,
  searchedView,
  zoomStepsOfCommand
} from "../../desktop/native-views/index.ts"
import { MainWindow, Navigation, openExternalSafely } from "../../desktop/shell/index.ts"
import { getDesktopKeymap } from "../../desktop/shortcuts/index.ts"
import { QUORVEL_APPS_DOMAIN, runtimeConfig } from "../../service/account/index.ts"
import { AppView, WebMcpError } from "./AppView.ts"
import { registerAppViewWebMcpPreload } from "./registerAppViewWebMcpPreload.ts"

/** Shows the service's web apps in views over the main page, and runs the tools that they offer. */
export const quorvelAppRpcs = QuorvelAppRpcs.toLayer(
  Effect.gen(function* () {
    const app = yield* DesktopApp
    const { window } = (yield* MainWindow).mainWindowState
    const { runRendererCommand } = yield* Navigation
    const findBar = yield* MainFindBar
    const run = yield* FiberSet.makeRuntime()
    const views = new Map<string, AppView>()
    // A user's session comes back for each further view. Without this set every opening would add
    // two more listeners, and a view would hear each message several times. It is weak, so it
    // keeps no session alive.
    const followed = new WeakSet<Session>()

    // Channels belong to the session and not to a view, so the sending page decides who hears a
    // message. One from a page that is not in the map is dropped.
    const viewOf = (page: Page) => Array.from(views.values()).find(({ view }) => view.page === page)

    const sessionFor = (userId: string): Session => {
      // The user's id is part of the session's name, so two users on one machine do not share a
      // session.
      const session = restrictSession(app.sessionOf(`quorvel-apps-${userId}`), ["clipboard"])
      registerAppViewWebMcpPreload(session)
      if (followed.has(session)) return session
      followed.add(session)
      session.channels.on(WebMcpChannels.TOOLS, (event, tools) =>
        viewOf(event.sender)?.hearTools(event, tools)
      )
      session.channels.on(WebMcpChannels.RESULT, (event, result) =>
        viewOf(event.sender)?.hearResult(event, result)
      )
      return session
    }

    /** The keys of our own app work in a view, too. Those for the size of texts mean what is shown there. */
    const runAppKey = (appView: AppView, input: KeyInput): void => {
      const keymap = getDesktopKeymap()
      const noPanels = { includePanelTabCommands: false, includeOpenPanelCommands: false }
      const { keyboardLayout } = app.appearance
      const command = findNativeViewCommand(input, keymap, keyboardLayout, noPanels)
      if (command === null) return
      // Finding needs to know which view is searched, so the find bar is pointed at this one
      // before the command goes any further.
      if (command === appCommands.findInPage.id) findBar.call(searchedView(appView.view))
      const zoomSteps = zoomStepsOfCommand(command)
      // Compared with undefined because zero steps mean something as well: they set the zoom back
      // to 1. A command without steps goes to the renderer of the main page.
      if (zoomSteps === undefined) run(runRendererCommand(command))
      else appView.zoomBy(zoomSteps)
    }

    const openView = (
      viewId: string,
      url: URL,
      userId: string,
      tell: (status: AppViewStatus) => void
    ) =>
      Effect.acquireRelease(
        Effect.sync(() => {
          const view = app.openView({ window, session: sessionFor(userId) })
          const appView = new AppView(view, {
            url,
            identityOrigins: new Set([new URL(runtimeConfig.resolved.wendleURL).origin]),
            leave: (address) => void openExternalSafely(app, address),
            tell
          })
          // From here on the other calls and the channels can find the view. It has to be in the
          // map before its page loads, or the first list of tools would reach nobody.
          views.set(viewId, appView)
          offerViewZoom(view, (steps) => appView.zoomBy(steps))
          view.page.on("before-input-event", (input) => runAppKey(appView, input))
          return view
        }),
        (view) =>
          Effect.sync(() => {
            // Runs when the scope of the subscription closes, so nobody has to ask for a view to
            // be closed.
            view.close()
            views.delete(viewId)
          })
      )

    const followView = Effect.fnUntraced(function* (
      { viewId, url, userId }: { readonly viewId: string; readonly url: string; userId: string },
      statuses: Queue.Queue<AppViewStatus, Cause.Done>
    ) {
      // AppView calls this as a plain function outside of any fiber, hence the unsafe offer.
      const tell = (status: AppViewStatus) => void Queue.offerUnsafe(statuses, status)
      const embed = parseQuorvelAppEmbed(url, QUORVEL_APPS_DOMAIN)
      // An address that is no app's embed gets neither a view nor a session, just this one status.
      if (!embed) {
        tell("refused")
        return
      }
      const { page } = yield* openView(viewId, embed.url, userId, tell)
      // Told before the load begins, so that whatever the load leads to comes after it.
      tell("loading")
      // Its failure is told above.
      page.load(embed.url.href).catch(() => {})
    })

    return QuorvelAppRpcs.of({
      "quorvelApps.view": (request) =>
        Subscription.events(
          Stream.callback<AppViewStatus>((statuses) => followView(request, statuses))
        ),
      "quorvelApps.placeView": ({ viewId, place }) =>
        Effect.sync(() => {
          const view = views.get(viewId)?.view
          const bounds = place && nativeViewBounds(place, 1)
          // No place, or one without bounds, hides the view but keeps its page; a later place
          // shows it again.
          if (!bounds) {
            view?.hide()
            return
          }
          // Bounds and corners are set before showing, or the view would appear for a moment where
          // it was last.
          view?.setBounds(bounds)
          view?.setCornerRadii(place.cornerRadii)
          view?.show()
        }),
      "quorvelApps.reloadView": ({ viewId }) =>
        Effect.sync(
          () =>
            void views
              .get(viewId)
              ?.reload()
              .catch(() => {})
        ),
      "quorvelApps.webMcpTools": () =>
        Effect.sync(() =>
          Array.from(views).flatMap(([viewId, { tools }]) =>
            tools.map((tool) => ({ viewId, ...tool }))
          )
        ),
      "quorvelApps.executeWebMcpTool": ({ viewId, name, input }) =>
        Effect.tryPromise({
          // A view that is not open gives undefined here instead of a promise, which becomes a
          // failure of its own.
          try: () =>
            views.get(viewId)?.execute(name, input) ??
            Promise.reject(new WebMcpError("InvalidStateError")),
          // Only a name goes back to the caller. A WebMcpError carries it as its message; the text
          // of anything else is left out.
          catch: (error) =>
            new QuorvelAppWebMcpFailed({
              name: error instanceof WebMcpError ? error.message : "OperationError"
            })
        })
    })
  })
)
