/*
 * Finds out whether a web link can go to the program of its website, and starts it if so. The link
 * must match a known app, must not be switched off, must resolve to an address of that program,
 * and the program must be installed. Only then is the user asked, and the answer is stored under
 * the app's id so that later links skip the question. Every way out is an outcome with a reason,
 * which lets the caller fall back to the browser.
 */
import { Effect } from "effect"
import {
  matchWebAppLink,
  slackTeamsStore,
  webLinkApps,
  webLinkAppsStore,
  type LinkTarget
} from "#shared/desktop/links/index.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"
import { getKey } from "#shared/helpers/state-patch/pointer.ts"
import { DesktopApp } from "../../../base/app/index.ts"
import { ExternalAppLaunch } from "./ExternalAppLaunch.ts"
import { sourceLabel, type LaunchSource } from "./sourceLabel.ts"
import { findApplication, startProgram } from "./systemPrograms.ts"
import type { NotOpenedReason, WebLinkInAppOutcome } from "./webLinkInAppEventProperties.ts"

/** Opens a web link in its website's own program, if the user has it and wants that. */
export const openInWebApp = Effect.fnUntraced(function* (
  url: URL,
  source: LaunchSource,
  stores: LocalSyncedStoreRuntime
): Effect.fn.Return<WebLinkInAppOutcome, never, DesktopApp | ExternalAppLaunch> {
  const link = matchWebAppLink(webLinkApps, url)
  if (!link) return { _tag: "Web" }
  const { id: app, name } = link.app
  const notOpened = (reason: NotOpenedReason) => ({ _tag: "NotOpened", app, reason }) as const

  const choices = stores.getLocalSyncedStore(webLinkAppsStore)
  const choice = getKey(choices.getItem(), app)
  // The choice has three states: false ends here, true skips the question, and undefined means
  // that no answer is stored yet.
  if (choice === false) return notOpened("off")
  const target = resolveTarget(link.target, stores)
  if (!target) return notOpened("unresolved")
  // A lookup that fails counts as no program, because this function has no error to give.
  const application = yield* Effect.orElseSucceed(findApplication(target.protocol), () => null)
  if (!application) return notOpened("no_application")

  if (choice === undefined) {
    const { confirm } = yield* ExternalAppLaunch
    const from = sourceLabel(source, (yield* DesktopApp).name)
    if (!from) return notOpened("unseen")
    const scheme = target.protocol
    const answer = yield* confirm({
      _tag: "WebLink",
      source: from.label,
      application: name,
      scheme
    })
    // Neither of these is an answer of the user, so nothing is stored and a later link can ask
    // again.
    if (answer === "busy" || answer === "unseen") return notOpened(answer)
    // Both yes and no are stored, and before the program starts. A start that fails therefore does
    // not bring the question back.
    choices.setItem((current) => ({ ...current, [app]: answer === "allowed" }))
    if (answer === "declined") return notOpened(answer)
  }
  return (yield* startProgram(target.href)) ? { _tag: "Opened", app } : notOpened("failed")
})

function resolveTarget(target: LinkTarget, stores: LocalSyncedStoreRuntime): URL | null {
  if ("url" in target) return target.url
  // A target without a url needs the team stored for its workspace. Until there is one, the link
  // ends as "unresolved".
  const team = getKey(stores.getLocalSyncedStore(slackTeamsStore).getItem(), target.workspace)
  return typeof team === "string" ? target.build(team) : null
}
