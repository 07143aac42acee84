/*
 * Decides from one set of facts what stands in place of the terminal and whether a ticket should
 * be opened. Both functions compare times by this machine's clock, so expiries must be converted
 * before they come in.
 */
import { isTicketLive, type LiveTicket } from "./browserScreen.ts"

export type TerminalAnswer =
  | { readonly state: "not_set_up" | "busy" }
  | ({ readonly state: "ready" } & LiveTicket)

export interface TerminalInput {
  /** Null as long as nobody has answered. */
  readonly answer: TerminalAnswer | null
  readonly connected: LiveTicket | null
  readonly now: number
  readonly isDriving: boolean
  readonly isAsking: boolean
  readonly hasFailed: boolean
}

export type TerminalScreen =
  | "driving"
  | "watching"
  | "starting"
  | "failed"
  | "not_set_up"
  | "give_back_first"
  | "busy"
  | "ended"
  | "take_over"

export function toTerminalScreen({
  answer,
  connected,
  now,
  isDriving,
  isAsking,
  hasFailed
}: TerminalInput): TerminalScreen {
  // Goes first, so a live connection stays on screen whatever the last request did.
  if (isTicketLive(connected, now)) return isDriving ? "driving" : "watching"
  if (hasFailed) return isAsking ? "starting" : "failed"
  if (!answer) return "starting"
  if (answer.state === "not_set_up") return "not_set_up"
  if (answer.state === "busy") return isDriving ? "give_back_first" : "busy"
  // The ticket is live but not yet used. BotTerminal shows its loader meanwhile, as
  // ticketToConnect returns the ticket in the same render.
  if (answer.state === "ready" && isTicketLive(answer, now)) return "take_over"
  // Only an expired ticket gets here.
  return isAsking ? "starting" : "ended"
}

/** Only for who wants to drive, and isn't there yet. */
export function ticketToConnect({
  answer,
  connected,
  now,
  isDriving
}: TerminalInput): LiveTicket | null {
  if (!isDriving || answer?.state !== "ready" || !isTicketLive(answer, now)) return null
  // Null once connected, so that the page isn't opened twice.
  return isTicketLive(connected, now) ? null : { url: answer.url, expiresAt: answer.expiresAt }
}
