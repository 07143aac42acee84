/*
 * Brings the main window into view and gets its page to a path, a command or a dialog. A page that
 * shows the app and is not loading is asked by message to go there itself; otherwise the path is
 * loaded as a document. Commands travel through a PubSub to whoever follows pageCommands, and a
 * dialog asked for without a follower waits for the next one. Route changes of the page are passed
 * on to RouteMemory as they happen.
 */
import { Context, Effect, Layer, PubSub, Stream } from "effect"
import type { LoadError, Page } from "#desktop-shell"
import { GO_TO_SURFACE_COMMANDS, appCommands } from "#shared/desktop/keybindings/index.ts"
import { matchSurfaceRoute } from "#shared/desktop/navigation/index.ts"
import type { LandingResult } from "#shared/desktop/navigation/rpc.ts"
import { NavigationChannels } from "#shared/desktop/shell/channels.ts"
import { DesktopApp, listen } from "../../../base/app/index.ts"
import { Settings } from "../../../base/settings/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { readDesktopRoute, isDesktopAppDocument } from "../app-origin/desktopApp.ts"
import { openExternalSafely } from "../links/openExternalSafely.ts"
import { MainWindow } from "../main-window/MainWindow.ts"
import { withFollowers } from "../withFollowers.ts"
import { chooseNewChatSurface } from "./chooseNewChatSurface.ts"
import { classifyMainViewDestination, isTrustedWendleURL, pathOf } from "./mainViewDestination.ts"
import { RouteMemory } from "./RouteMemory.ts"
import { isSurfaceAvailable } from "./surfaceAvailability.ts"

const logger = getLogger("navigation")

/** Something that the main view opens: by a channel of its own, or by one of its commands. */
export type MainViewDialog = { readonly channel: string } | { readonly commandId: string }

/** Takes the main view to places of the app, for links, menus and keys. */
export class Navigation extends Context.Service<
  Navigation,
  {
    /** Shows the window with the page of this path. */
    readonly navigateToPath: (path: string) => Effect.Effect<void>
    /**
     * Reveals the window only when it is out of sight, then runs the surface's command or loads
     * its path.
     */
    readonly jumpToSurface: (surface: keyof typeof GO_TO_SURFACE_COMMANDS) => Effect.Effect<void>
    readonly triggerNewChat: Effect.Effect<void>
    readonly showApp: Effect.Effect<void>
    /**
     * Shows the app first. Without a listener the dialog is kept, and a later request replaces it,
     * so at most one waits.
     */
    readonly openMainViewDialog: (dialog: MainViewDialog) => Effect.Effect<void>
    /** Runs a command in the main view, as if its keys had been pressed there. */
    readonly runRendererCommand: (commandId: string) => Effect.Effect<void>
    /** Ids of the commands that the main view is to run. */
    readonly pageCommands: Stream.Stream<string>
    /** Keeps a page that a link asked for until the user can enter it. */
    readonly holdLaunchPath: (path: string) => void
    /** Where the page goes now that its user is in this organization. */
    readonly enterOrganization: (organizationId: string) => LandingResult
  }
>()("shell/Navigation") {
  static readonly layer = Layer.effect(
    Navigation,
    Effect.gen(function* () {
      const app = yield* DesktopApp
      const { mainWindowState, revealMainView, revealMainWindowAcrossSpaces } = yield* MainWindow
      const { window } = mainWindowState
      const memory = new RouteMemory(yield* Settings)
      // Publishing never waits for a reader, and an id published without a subscriber is lost.
      // That is why callers that need an answer look at hasFollowers first.
      const commands = yield* PubSub.unbounded<string>()
      /** Asked for while no page could open it: the next one that listens does. */
      let waitingDialog: MainViewDialog | null = null

      // Posts a channel dialog straight to the page and returns nothing more to do; for a command
      // dialog it returns the id, which the caller must pass on.
      const openDialog = (dialog: MainViewDialog): readonly string[] => {
        if ("commandId" in dialog) return [dialog.commandId]
        mainWindowState.getWebContents()?.mainFrame?.post(dialog.channel, undefined)
        return []
      }
      const { stream: pageCommands, hasFollowers } = withFollowers(
        Stream.unwrap(
          Effect.map(PubSub.subscribe(commands), (later) => {
            // The subscription already exists here, so commands published meanwhile queue up in it
            // and follow the waiting dialog.
            const first = waitingDialog ? openDialog(waitingDialog) : []
            // Cleared at once, or each later listener would open the same dialog again.
            waitingDialog = null
            return Stream.concat(Stream.fromIterable(first), Stream.fromSubscription(later))
          })
        )
      )

      // Loads a path of the app in the page, hands a trusted outside address to openExternalSafely
      // and drops the rest. A failed load is logged and goes no further, so callers carry on.
      const loadMainViewPath = Effect.fnUntraced(function* (page: Page, path: string) {
        const destination = classifyMainViewDestination(path)
        if (!destination) return
        if (destination.kind === "bundled-app") {
          yield* Effect.tryPromise({
            try: () => page.load(destination.url.href),
            catch: (error) => error as LoadError
          }).pipe(
            Effect.catch((error) =>
              Effect.sync(() => logger.error("Main view navigation failed", { path, error }))
            )
          )
        } else if (isTrustedWendleURL(destination.url)) {
          yield* Effect.promise(() => openExternalSafely(app, destination.url.href))
        } else {
          logger.warn("Dropped main view navigation to an untrusted URL")
        }
      })

      const runRendererCommand = (commandId: string) =>
        Effect.asVoid(PubSub.publish(commands, commandId))

      /** A page that cannot run the command yet, or any more, goes to the path instead. */
      const runMainViewCommand = Effect.fnUntraced(function* (
        commandId: string,
        fallbackPath: string
      ) {
        const page = mainWindowState.getWebContents()
        // All three must hold. While the page is still loading, for example, jumpToSurface("code")
        // loads /code instead of sending a command that the document on its way would miss.
        if (page && isBundledAppIdle(page) && hasFollowers()) yield* runRendererCommand(commandId)
        else if (page) yield* loadMainViewPath(page, fallbackPath)
      })

      const showApp = Effect.gen(function* () {
        logger.debug("Show app")
        const mainWindow = mainWindowState.getMainWindow()
        if (!mainWindow) return
        // focusForeground neither restores nor shows a window, so one that is hidden or minimized
        // has to be revealed first.
        if (mainWindowState.isOutOfSight()) yield* revealMainWindowAcrossSpaces
        mainWindow.focusForeground()
      })

      yield* listen(window.page, "did-navigate", (url) =>
        memory.rememberMainViewRoute(url, { inPage: false })
      )
      yield* listen(window.page, "did-navigate-in-page", (url) =>
        memory.rememberMainViewRoute(url, { inPage: true })
      )

      return Navigation.of({
        showApp,
        pageCommands,
        runRendererCommand,
        // Wrapped in a function so that the method keeps its memory as the receiver.
        holdLaunchPath: (path) => memory.holdLaunchPath(path),
        enterOrganization: (organizationId) => memory.enterOrganization(organizationId),

        navigateToPath: Effect.fnUntraced(function* (path) {
          logger.debug("Navigate to path", { path })
          // Comes before the path is looked at, so the window appears even when the destination is
          // then dropped. It also cancels a pending hide.
          yield* revealMainView
          const page = mainWindowState.getWebContents()
          if (!page) return
          const destination = classifyMainViewDestination(path)
          // Needs no follower of pageCommands, since the path goes over a channel of its own.
          if (isBundledAppIdle(page) && destination?.kind === "bundled-app") {
            page.mainFrame?.post(NavigationChannels.NAVIGATE_TO_PATH, pathOf(destination.url))
          } else yield* loadMainViewPath(page, path)
        }),

        jumpToSurface: Effect.fnUntraced(function* (surface) {
          logger.debug("Jump to surface", { surface })
          if (mainWindowState.isOutOfSight()) yield* revealMainView
          // The name of the surface doubles as its path: "code" falls back to /code.
          yield* runMainViewCommand(GO_TO_SURFACE_COMMANDS[surface].id, `/${surface}`)
        }),

        triggerNewChat: Effect.gen(function* () {
          const route = readDesktopRoute(mainWindowState.getWebContents()?.getURL())
          const current = route && matchSurfaceRoute(route.pathname)
          // Matters only if the page cannot run the command, which itself names no surface. From
          // "bots", with only chat and code available, the path is /chat.
          const fallbackSurface = chooseNewChatSurface(current?.surface ?? null, isSurfaceAvailable)
          logger.debug("Trigger new chat", { fallbackSurface })
          yield* revealMainWindowAcrossSpaces
          yield* runMainViewCommand(appCommands.newChat.id, `/${fallbackSurface}`)
        }),

        openMainViewDialog: Effect.fnUntraced(function* (dialog) {
          // showApp skips the reveal for a window that is still in sight, such as one leaving full
          // screen in order to hide. Without this line that hide would go on and take the dialog
          // out of view.
          mainWindowState.cancelPendingHide()
          yield* showApp
          if (!mainWindowState.getWebContents()) {
            logger.warn("Main view not available for dialog", { ...dialog })
          } else if (!hasFollowers()) waitingDialog = dialog
          else yield* Effect.forEach(openDialog(dialog), runRendererCommand, { discard: true })
        })
      })
    })
  )
}

/** Whether the page shows the app and is not on its way to another document. */
function isBundledAppIdle(page: Page): boolean {
  // During a load the page may still give its old address, and a message would reach a document
  // about to be replaced.
  return isDesktopAppDocument(page.getURL()) && !page.isLoading()
}
