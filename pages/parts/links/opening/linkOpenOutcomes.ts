import type { LinkOutcome, LinkSource } from "#shared/desktop/navigation/rpc.ts"
import type { LinkClickSource } from "./UriCommands.ts"

/** What became of an address that the user wanted to open. */
export type UriOpenResult =
  | "error"
  | "launch-failed"
  | "unhandled"
  | "missing-file"
  | "no-application"
  | "declined"
  | "busy"
  | "app-prompt-open"
  | "commands-available"
  | "external"
  | "external-app"
  | "in-app"
  | "module-command"

/** How the desktop names the place when it asks before another program starts. */
export const CODE_LINK_PROMPT_SOURCES: Readonly<Record<LinkClickSource, LinkSource>> = {
  chat_link: "chat",
  chat_attachment: "chat",
  artifact_card: "chat",
  session_repository: "chat",
  new_tab: "chat"
}

/** The result, and the kind of failure that is tracked; null when there was none. */
export const LINK_OPEN_OUTCOMES: Readonly<
  Record<LinkOutcome, readonly [result: UriOpenResult, failure: string | null]>
> = {
  opened: ["external-app", null],
  opened_in_app: ["external-app", null],
  blocked: ["unhandled", "blocked"],
  missing: ["missing-file", "not_found"],
  no_application: ["no-application", "no_application"],
  declined: ["declined", "declined"],
  busy: ["busy", "busy"],
  failed: ["launch-failed", "launch_failed"]
}

export const WEB_LINK_OPEN_RESULTS: Readonly<Record<LinkOutcome, UriOpenResult>> = {
  opened: "external",
  opened_in_app: "external-app",
  blocked: "unhandled",
  missing: "error",
  no_application: "no-application",
  declined: "declined",
  busy: "busy",
  failed: "error"
}

/** The word by which usage events name where a link was opened. */
export function linkOpenTarget(isModuleCommand: boolean, outcome: LinkOutcome): string {
  if (isModuleCommand) return "module_command"
  return outcome === "opened_in_app" ? "web_app" : "external_app"
}
