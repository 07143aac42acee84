/*
 * Puts a link through the checks that need no user, then asks, and starts the program only on the
 * answer "allowed". Errors of the steps on the way become "failed", so callers get a LinkOutcome
 * in either case.
 */
import { Effect } from "effect"
import { parseExternalAppUrl } from "#shared/desktop/links/index.ts"
import type { LinkOutcome } from "#shared/desktop/navigation/rpc.ts"
import { DesktopApp } from "../../../base/app/index.ts"
import { MainWindow } from "../main-window/MainWindow.ts"
import { ExternalAppLaunch } from "./ExternalAppLaunch.ts"
import { isOwnSchemeUrl } from "./ownAddresses.ts"
import { sourceLabel, type LaunchSource } from "./sourceLabel.ts"
import { findApplication, startProgram } from "./systemPrograms.ts"

/** Opens a link of another scheme in the program that the system has for it, when the user agrees. */
export const launchExternalApp = Effect.fnUntraced(
  function* (href: string, source: LaunchSource) {
    const app = yield* DesktopApp
    const { mainWindowState } = yield* MainWindow
    const { confirm } = yield* ExternalAppLaunch
    const url = parseExternalAppUrl(href)
    const from = sourceLabel(source, app.name)
    // Links of the app's own schemes stop here, as do sources that sourceLabel cannot name,
    // because the question has to say who asks.
    if (!url || !from || isOwnSchemeUrl(url)) return "blocked"
    if (!mainWindowState.getMainWindow()) return "failed"
    const scheme = url.protocol
    // Looked up before the question, which shows the program's name.
    const application = yield* findApplication(scheme)
    if (!application) return "no_application"
    const answer = yield* confirm({ _tag: "ExternalApp", source: from.label, application, scheme })
    if (answer === "unseen") return "failed"
    // "declined" and "busy" are outcomes already and pass through unchanged.
    if (answer !== "allowed") return answer
    return (yield* startProgram(url.href)) ? "opened" : "failed"
  },
  Effect.catch(() => Effect.succeed<LinkOutcome>("failed"))
)
