import type { BrowserDriver, HeldBrowser } from "#shared/records/bots/botWorkspace.ts"

/** Why a browser or its view doesn't come. */
export type BrowserFailure =
  | "view_failed"
  | "start_failed"
  | "not_set_up"
  | "unavailable"
  | "busy"
  | "failed"

export interface LiveTicket {
  readonly url: string
  /** By this machine's clock. */
  readonly expiresAt: number
}

/** How the live view of a browser is doing. */
export interface LiveViewFacts {
  readonly isSignedOut: boolean
  readonly isOnline: boolean
  readonly isReplaced: boolean
  readonly failure: BrowserFailure | null
  readonly url: string | null
  readonly isLoaded: boolean
  readonly isConnecting: boolean
  readonly ticket: LiveTicket | null
}

export type BrowserScreen =
  | "signed_out"
  | "offline"
  | "replaced"
  | "view_failed"
  | "start_failed"
  | "unavailable"
  | "starting"
  | "connecting"
  | "driving"
  | "watching"

export const isTicketLive = (ticket: Pick<LiveTicket, "expiresAt"> | null, now: number): boolean =>
  ticket !== null && ticket.expiresAt > now

/** What stands where a bot's browser is shown. */
export function toScreen(
  state: HeldBrowser["state"] | null,
  driver: BrowserDriver,
  live: LiveViewFacts,
  now: number
): BrowserScreen {
  if (live.isSignedOut) return "signed_out"
  if (!live.isOnline) return "offline"
  if (live.isReplaced) return "replaced"
  if (live.failure && !isTicketLive(live.ticket, now)) return failedScreen(live.failure, state)
  if (state === "unavailable") return "unavailable"
  if (live.url === null || (!live.isLoaded && !live.isConnecting)) return "starting"
  if (live.isConnecting || !live.isLoaded) return "connecting"
  return driver.kind === "you" ? "driving" : "watching"
}

interface ComputerScreenInput extends Pick<
  LiveViewFacts,
  "failure" | "isReplaced" | "url" | "isLoaded" | "isConnecting"
> {
  readonly isUnavailable: boolean
  readonly isTicketLive: boolean
  readonly isDriving: boolean
}

export type ComputerScreen =
  | { readonly kind: "failed"; readonly failure: BrowserFailure }
  | {
      readonly kind: "replaced" | "unavailable" | "starting" | "connecting" | "driving" | "watching"
    }

/** What stands there on the computer's own page, which tells what exactly went wrong. */
export function toComputerScreen(input: ComputerScreenInput): ComputerScreen {
  const { failure, isUnavailable, url, isLoaded, isConnecting } = input
  if (failure && !isUnavailable && !input.isTicketLive) return { kind: "failed", failure }
  if (input.isReplaced) return { kind: "replaced" }
  if (isUnavailable) return { kind: "unavailable" }
  if (url === null || (!isLoaded && !isConnecting)) return { kind: "starting" }
  if (isConnecting) return { kind: "connecting" }
  return { kind: input.isDriving ? "driving" : "watching" }
}

export function failedScreen(
  failure: BrowserFailure,
  state: HeldBrowser["state"] | null
): "view_failed" | "start_failed" {
  if (failure === "view_failed") return failure
  return failure === "failed" && state === "running" ? "view_failed" : "start_failed"
}

/** The user's own step at a browser. Times are by this machine's clock. */
export type TakeOverStep =
  | { readonly kind: "idle"; readonly givenBack: { readonly isConfirmed: boolean } | null }
  | { readonly kind: "requesting" | "giving_back" }
  /** The service has confirmed it: from then on its word counts. */
  | { readonly kind: "driving"; readonly until: number; readonly isConfirmed: boolean }

/** Who drives. A step on its way goes before the service's word. */
export function heldDriver(step: TakeOverStep, server: BrowserDriver): BrowserDriver {
  const nobody = { kind: "nobody" } as const
  switch (step.kind) {
    case "driving":
      return step.isConfirmed ? server : { kind: "you", until: step.until }
    case "giving_back":
      return nobody
    case "idle":
      return step.givenBack?.isConfirmed === false && server.kind === "you" ? nobody : server
    default:
      return server
  }
}

/** A hold that has run out is none. */
export const currentDriver = (driver: BrowserDriver, now: number): BrowserDriver =>
  driver.kind !== "nobody" && driver.until <= now ? { kind: "nobody" } : driver

export interface TakeOverBar {
  readonly action: "give_back" | "take_over" | null
  readonly tone: "waiting" | "driving" | "quiet"
}

export interface BrowserViewInput {
  readonly panel: { readonly state: HeldBrowser["state"] | null; readonly driver: BrowserDriver }
  readonly live: LiveViewFacts
  readonly now: number
  /** The bot has stopped for its user. */
  readonly isWaiting: boolean
}

const drivableScreens: ReadonlySet<BrowserScreen> = new Set(["watching", "driving", "connecting"])

/** Everything that the view of a browser shows. Giving it back is offered on every screen. */
export function toBrowserViewModel({ panel, live, now, isWaiting }: BrowserViewInput) {
  const driver = currentDriver(panel.driver, now)
  const screen = toScreen(panel.state, driver, live, now)
  const bar = takeOverBar(driver, isWaiting)
  const mayAct = bar.action === "give_back" || drivableScreens.has(screen)
  return {
    driver,
    screen,
    bar: { ...bar, action: mayAct ? bar.action : null },
    hasWaitingChip: bar.tone === "waiting" && screen === "watching"
  }
}

function takeOverBar(driver: BrowserDriver, isWaiting: boolean): TakeOverBar {
  if (driver.kind === "you") return { action: "give_back", tone: "driving" }
  // Each bot has a browser of its own: whoever drives another one can have this one, too.
  return { action: "take_over", tone: isWaiting ? "waiting" : "quiet" }
}

interface SegmentInput {
  readonly state: HeldBrowser["state"] | null
  readonly hasShown: boolean
  readonly isNeeded: boolean
}

/** What was there once stays in its place. */
export function isBrowserSegmentShown({ state, hasShown, isNeeded }: SegmentInput): boolean {
  if (state === null) return false
  if (state === "unavailable") return hasShown
  return state !== "not_set_up" || isNeeded || hasShown
}
