/*
 * Sorts each link by its kind and passes it to the one path that may open it. Web addresses first
 * try the program of their website and fall back to the browser, file and home links go to a code
 * editor, and all else goes through the question of launchExternalApp. Outcomes travel back as
 * plain values; only requestOpenLink turns a bad one into a report and an error. The services are
 * taken once, when the layer is built, so the effects handed out ask nothing more of their
 * callers.
 */
import { Context, Effect, Layer } from "effect"
import { isHomeLink, parseWebUrl, webLinkApps, type EditorId } from "#shared/desktop/links/index.ts"
import type { LinkOutcome } from "#shared/desktop/navigation/rpc.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"
import { DesktopApp } from "../../../base/app/index.ts"
import { trackUnsafe } from "../../../base/telemetry/index.ts"
import type { MainWindow } from "../main-window/MainWindow.ts"
import type { ExternalAppLaunch } from "./ExternalAppLaunch.ts"
import { findLinkedFile } from "./findLinkedFile.ts"
import { launchExternalApp } from "./launchExternalApp.ts"
import { LinkOpenFeedback } from "./LinkOpenFeedback.ts"
import { openExternalSafely } from "./openExternalSafely.ts"
import { findInstalledEditors, openFileLink } from "./openFileLink.ts"
import { openInWebApp } from "./openInWebApp.ts"
import { DesktopShellError } from "./shellFailure.ts"
import type { LaunchSource } from "./sourceLabel.ts"
import { findInstalled } from "./systemPrograms.ts"
import { webLinkInAppEventProperties } from "./webLinkInAppEventProperties.ts"

/** Takes links out of the app: to the browser, to a code editor or to the program of their scheme. */
export class LinkOpener extends Context.Service<
  LinkOpener,
  {
    /**
     * A link that could not be opened is an outcome here, such as "blocked" or "busy", and not an
     * error. The caller has to look at the value.
     */
    readonly openLink: (href: string, source: LaunchSource) => Effect.Effect<LinkOutcome>
    /** Only in the program of its website. False when the link was left alone. */
    readonly openWebLinkInApp: (href: string, source: LaunchSource) => Effect.Effect<boolean>
    /** For links of which nobody shows the outcome. The main view tells the user of a failure. */
    readonly requestOpenLink: (
      href: string,
      sourceUrl: string | null
    ) => Effect.Effect<void, DesktopShellError>
    readonly inspectFileLink: (href: string) => Effect.Effect<"found" | "missing" | "blocked">
    /**
     * openFileLink starts the first of these, so their order decides which editor gets a file.
     */
    readonly installedEditors: Effect.Effect<readonly EditorId[]>
    /** The programs on this machine that open links of their websites. */
    readonly webLinkApps: Effect.Effect<readonly { readonly id: string; readonly name: string }[]>
  }
>()("shell/LinkOpener") {
  static readonly layer = (stores: LocalSyncedStoreRuntime) =>
    Layer.effect(
      LinkOpener,
      Effect.gen(function* () {
        const app = yield* DesktopApp
        const feedback = yield* LinkOpenFeedback
        const services = yield* Effect.context<DesktopApp | MainWindow | ExternalAppLaunch>()

        // Tracks an event for every web link that comes through, also for those without a program.
        // Only "Opened" gives true; a declined question or a failed start gives false.
        const openWebLinkInApp = Effect.fnUntraced(function* (url: URL, source: LaunchSource) {
          const outcome = yield* openInWebApp(url, source, stores)
          trackUnsafe("WEB_LINK_OPENED", webLinkInAppEventProperties(outcome))
          const { _tag } = outcome
          return _tag === "Opened"
        }, Effect.provide(services))

        // Whatever keeps the website's program from opening, the browser is tried next. A user who
        // declines the program thus gets "opened" and not "declined".
        const openWebLink = Effect.fnUntraced(function* (url: URL, source: LaunchSource) {
          if (yield* openWebLinkInApp(url, source)) return "opened_in_app"
          return (yield* Effect.promise(() => openExternalSafely(app, url.href)))
            ? "opened"
            : "failed"
        })

        const openLink = (href: string, source: LaunchSource): Effect.Effect<LinkOutcome> => {
          const webUrl = parseWebUrl(href)
          if (webUrl) return openWebLink(webUrl, source)
          // A home link such as ~/a.ts has no scheme and does not parse as a URL, so it needs a
          // check of its own before the protocol is read.
          const isFile = isHomeLink(href) || URL.parse(href)?.protocol === "file:"
          const open = isFile ? openFileLink(href) : launchExternalApp(href, source)
          return Effect.provide(open, services)
        }

        return LinkOpener.of({
          openLink,

          openWebLinkInApp: (href, source) => {
            // Addresses that are not web addresses are left alone, with false and without an
            // event.
            const url = parseWebUrl(href)
            return url ? openWebLinkInApp(url, source) : Effect.succeed(false)
          },

          requestOpenLink: Effect.fnUntraced(function* (href, url) {
            const outcome = yield* openLink(href, { url })
            // "declined" is the user's own choice and therefore no failure. With "no_application"
            // for a mailto link, by contrast, the report carries the scheme "mailto:" and the
            // caller gets an error.
            if (!["opened", "opened_in_app", "declined"].includes(outcome)) {
              // Must come before the error, which ends the generator. Only the scheme is passed
              // on, not the address, and a link that does not parse has an empty one.
              yield* feedback.report({ outcome, scheme: URL.parse(href)?.protocol ?? "" })
              yield* new DesktopShellError({ message: `The link was not opened: ${outcome}` })
            }
          }),

          inspectFileLink: (href) =>
            Effect.sync(() => {
              // A string is already the verdict "missing" or "blocked"; an object is a file that
              // exists. Nothing is opened.
              const file = findLinkedFile(href)
              return typeof file === "string" ? file : "found"
            }),

          installedEditors: Effect.provide(findInstalledEditors, services),

          webLinkApps: findInstalled(webLinkApps, ({ schemes: [protocol = ""] }) => protocol).pipe(
            Effect.map((apps) => apps.map(({ id, name }) => ({ id, name }))),
            Effect.provide(services)
          )
        })
      })
    )
}
