import type { LaunchAnswer } from "./ExternalAppLaunch.ts"

/** "off" when the user wants the website's links in the browser. */
export type NotOpenedReason =
  | Exclude<LaunchAnswer, "allowed">
  | "off"
  | "no_application"
  | "unresolved"
  | "failed"

/** What became of a web link that a program of its website may open. */
export type WebLinkInAppOutcome =
  | { readonly _tag: "Opened"; readonly app: string }
  | { readonly _tag: "NotOpened"; readonly app: string; readonly reason: NotOpenedReason }
  /** No program that we know opens links of this website. */
  | { readonly _tag: "Web" }

/** The user has not approved of opening links in that program, so it is not named either. */
const UNAPPROVED: ReadonlySet<NotOpenedReason> = new Set(["off", "declined", "busy", "unseen"])

export function webLinkInAppEventProperties(
  outcome: WebLinkInAppOutcome
): Readonly<Record<string, string>> {
  if (!("app" in outcome)) return {}
  const { app } = outcome
  if (!("reason" in outcome)) return { app }
  const { reason } = outcome
  return UNAPPROVED.has(reason) ? { fallback_reason: reason } : { app, fallback_reason: reason }
}
