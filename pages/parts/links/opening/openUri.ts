/*
 * Decides which way an address opens and reports the result as a value. openUri tries a matching
 * web app first, then a module's command, and last the fallback: the browser for web addresses,
 * the desktop's openLink for others. An earlier step that does not apply gives a marker or null,
 * which lets the next one run. Usage events are sent along the way, except for web addresses in
 * the fallback.
 */
import { isWebUrl, matchWebAppLink, webLinkApps } from "#shared/desktop/links/index.ts"
import type { LinkOutcome } from "#shared/desktop/navigation/rpc.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { openExternalUrl } from "../../../service/navigation/index.ts"
import {
  CODE_LINK_PROMPT_SOURCES,
  LINK_OPEN_OUTCOMES,
  linkOpenTarget,
  WEB_LINK_OPEN_RESULTS,
  type UriOpenResult
} from "./linkOpenOutcomes.ts"
import type { LinkClickSource, UriCommands } from "./UriCommands.ts"

export interface UriOpening {
  /** Null where only the browser can open links. */
  readonly commands: UriCommands | null
  readonly source: LinkClickSource
  readonly url: URL
  /** The user wants the browser where a program or a module would open, as with a modifier key. */
  readonly invertTarget?: boolean | undefined
}

/** Opens an address where it belongs. What the user or the system refuses is a result, no error. */
export async function openUri({
  commands,
  source,
  url,
  invertTarget = false
}: UriOpening): Promise<UriOpenResult> {
  // With invertTarget both the web app and the modules are skipped, so the address goes straight
  // to the fallback.
  if (commands && !invertTarget) {
    const inApp = await webLinkInApp(commands, source, url)
    if (inApp !== NOT_AN_APP_LINK) return inApp
    const byModule = await runModuleCommand(commands, source, url)
    if (byModule) return byModule
  }
  return openFallback(commands, source, url)
}

/**
 * A symbol of its own cannot be confused with a UriOpenResult.
 */
const NOT_AN_APP_LINK = Symbol("not an app link")

async function webLinkInApp(
  { openWebLinkInApp, trackOpenedInApp }: UriCommands,
  source: LinkClickSource,
  url: URL
): Promise<UriOpenResult | typeof NOT_AN_APP_LINK> {
  if (!openWebLinkInApp || source === "new_tab") return NOT_AN_APP_LINK
  if (!matchWebAppLink(webLinkApps, url)) return NOT_AN_APP_LINK
  // False means that the app left the link alone, so nothing is tracked and the search goes on.
  if (!(await openWebLinkInApp(url, CODE_LINK_PROMPT_SOURCES[source]))) return NOT_AN_APP_LINK
  trackOpenedInApp(source)
  return "external-app"
}

/** Null when no module does anything with the address. Of several commands the user chooses, unless one is primary. */
async function runModuleCommand(
  { listCommandsForUri, executeCommand, trackOpened }: UriCommands,
  source: LinkClickSource,
  url: URL
): Promise<UriOpenResult | null> {
  try {
    const commands = await listCommandsForUri(url, source)
    const [first, ...others] = commands
    if (!first) return null
    const command = commands.find(({ isPrimary }) => isPrimary) ?? first
    // Two commands with none primary give "commands-available" and run nothing. A single command
    // runs even when it is not primary.
    if (others.length > 0 && !command.isPrimary) return "commands-available"
    const { type } = await executeCommand(command)
    if (type === "busy") return "busy"
    if (type !== "completed") return "error"
    trackOpened(source, linkOpenTarget(true, "opened"))
    return "module-command"
  } catch (error) {
    logFailure("Failed to open a link in a module", { error })
    // A module that throws counts as having no command, so the link still reaches the fallback.
    return null
  }
}

async function openFallback(
  commands: UriCommands | null,
  source: LinkClickSource,
  url: URL
): Promise<UriOpenResult> {
  if (isWebUrl(url)) {
    // Needs no desktop: without commands or without openWebLink, the page opens the address
    // itself.
    if (commands?.openWebLink) return WEB_LINK_OPEN_RESULTS[await commands.openWebLink(url, source)]
    openExternalUrl(url.href)
    return "external"
  }
  if (!commands) return "unhandled"
  // The check comes before openLink, so a missing file is never handed to the desktop.
  const check = await fileLinkCheck(commands, url)
  if (check === "missing") {
    commands.trackOpenFailure(source, "not_found", "none")
    return "missing-file"
  }
  // A "failed" check stands as the outcome and openLink is not called. Without an openLink the
  // outcome is "blocked", which becomes "unhandled".
  const outcome: LinkOutcome =
    check ?? (await commands.openLink?.(url, CODE_LINK_PROMPT_SOURCES[source])) ?? "blocked"
  const [result, failure] = LINK_OPEN_OUTCOMES[outcome]
  const target = linkOpenTarget(false, outcome)
  // For a mailto link, "no_application" gives the result "no-application" and a tracked failure
  // with target "external_app"; a file link's failure is tracked with "none".
  if (failure === null) commands.trackOpened(source, target)
  else commands.trackOpenFailure(source, failure, url.protocol === "file:" ? "none" : target)
  return result
}

async function fileLinkCheck(
  { inspectFileLink }: UriCommands,
  url: URL
): Promise<"missing" | "failed" | null> {
  // Null means no objection, also for addresses that are not files.
  if (!inspectFileLink || url.protocol !== "file:") return null
  try {
    return (await inspectFileLink(url.href)) === "missing" ? "missing" : null
  } catch (error) {
    logFailure("Failed to check a file link", { error })
    return "failed"
  }
}
