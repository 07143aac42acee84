import { randomBytes } from "node:crypto"
import { sandboxUrl } from "../../app-sandbox/answerSandbox.ts"
import type { BotComputer } from "./BotComputer.ts"

export interface LiveTicket {
  readonly computer: BotComputer
  readonly botId: string
  readonly shows: "browser" | "terminal"
  readonly expiresAt: number
}

/** How long a page can be opened with it. One that is open stays open. */
const ticketMs = 60_000
const tickets = new Map<string, LiveTicket>()

/** Where browsers and terminals of bots are watched. */
export const liveHost = `live.${new URL(sandboxUrl).hostname}`

export function openLivePage(
  computer: BotComputer,
  botId: string,
  shows: LiveTicket["shows"],
  now: number
): { readonly url: string; readonly expiresAt: number } {
  for (const [key, { expiresAt }] of tickets) if (expiresAt <= now) tickets.delete(key)
  const key = randomBytes(24).toString("base64url")
  const expiresAt = now + ticketMs
  tickets.set(key, { computer, botId, shows, expiresAt })
  return { url: `https://${liveHost}/${shows}?ticket=${key}`, expiresAt }
}

/** Null for one that has run out, or that nobody has given. */
export const findTicket = (key: string | null): LiveTicket | null => tickets.get(key ?? "") ?? null
