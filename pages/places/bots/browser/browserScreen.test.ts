/*
 * Checks the pure functions that choose a screen, a driver and a ticket from plain facts. Each
 * case changes a few fields of a base that stands for a working view, so a row shows which fact
 * wins over the others. The time is fixed at 1000, and what expires at 2000 is still good.
 */
import { describe, expect, it } from "vitest"
import type { BrowserDriver } from "#shared/records/bots/botWorkspace.ts"
import {
  heldDriver,
  isBrowserSegmentShown,
  toBrowserViewModel,
  toComputerScreen,
  toScreen,
  type LiveViewFacts
} from "./browserScreen.ts"
import { ticketToConnect, toTerminalScreen, type TerminalInput } from "./terminalScreen.ts"

const now = 1000
const you = { kind: "you", until: 2000 } as const
const nobody = { kind: "nobody" } as const
/**
 * Unchanged, with nobody driving, this gives "watching".
 */
const shown: LiveViewFacts = {
  isSignedOut: false,
  isOnline: true,
  isReplaced: false,
  failure: null,
  url: "https://live.test/",
  isLoaded: true,
  isConnecting: false,
  ticket: { url: "https://live.test/", expiresAt: 2000 }
}
/**
 * A failure counts only without a live ticket, so the failure rows need this base.
 */
const lost = { ...shown, ticket: null }

const actionOf = (driver: BrowserDriver, facts: Partial<LiveViewFacts>) =>
  toBrowserViewModel({
    panel: { state: "running", driver },
    live: { ...shown, ...facts },
    now,
    isWaiting: false
  }).bar.action

const isShown = (state: "unavailable" | "not_set_up" | null, hasShown: boolean) =>
  isBrowserSegmentShown({ state, hasShown, isNeeded: false })

describe("a bot's browser", () => {
  // Rows with two facts fix the order of the checks: signed out goes before offline, and offline
  // before a failure. The "driving" row passes over its failure because the ticket lasts until
  // 2000. The same failure reads "view_failed" for a running browser and "start_failed" for a
  // paused one.
  it.each([
    ["signed_out", { isSignedOut: true, isOnline: false }, "running", nobody],
    ["offline", { isOnline: false, failure: "failed" }, "running", nobody],
    ["replaced", { isReplaced: true }, "running", nobody],
    ["view_failed", { ...lost, failure: "failed" }, "running", nobody],
    ["start_failed", { ...lost, failure: "failed" }, "paused", nobody],
    ["driving", { failure: "busy" }, "running", you],
    ["unavailable", {}, "unavailable", nobody],
    ["starting", { isLoaded: false }, "running", nobody],
    ["connecting", { isLoaded: false, isConnecting: true }, "running", nobody],
    ["watching", {}, "running", nobody]
  ] as const)("stands at %s", (screen, facts, state, driver) => {
    expect(toScreen(state, driver, { ...shown, ...facts }, now)).toBe(screen)
  })

  // The order differs from toScreen: unavailable goes before a failure, and a failure before
  // replaced. It is also told here which failure it was.
  it.each([
    [{ kind: "unavailable" }, { failure: "busy", isUnavailable: true }],
    [
      { kind: "failed", failure: "busy" },
      { failure: "busy", isReplaced: true }
    ],
    [{ kind: "driving" }, { failure: "busy", isTicketLive: true, isDriving: true }],
    [{ kind: "connecting" }, { isLoaded: false, isConnecting: true }],
    [{ kind: "starting" }, { url: null }]
  ] as const)("stands on its computer's page at %j", (screen, facts) => {
    // This function goes by the flag and not by the ticket in shown, so failures count unless a
    // row sets isTicketLive.
    const input = { ...shown, isUnavailable: false, isTicketLive: false, isDriving: false }
    expect(toComputerScreen({ ...input, ...facts })).toEqual(screen)
  })

  it("can be given back on every screen, and taken over only where one sees it", () => {
    expect(actionOf(you, { isOnline: false })).toBe("give_back")
    // Neither loaded nor connecting is "starting", where taking over isn't offered.
    expect(actionOf(nobody, { isLoaded: false })).toBeNull()
    expect(actionOf(nobody, {})).toBe("take_over")
    // The hold has run out.
    expect(actionOf({ kind: "you", until: 900 }, {})).toBe("take_over")
  })

  // Each row has the user's step, the service's word and the resulting driver. An unconfirmed step
  // wins, so a browser just given back belongs to nobody though the service still says "you". Once
  // confirmed, the service's word counts.
  it.each([
    [{ kind: "idle", givenBack: { isConfirmed: false } }, you, nobody],
    [{ kind: "idle", givenBack: { isConfirmed: true } }, you, you],
    [{ kind: "giving_back" }, you, nobody],
    [{ kind: "requesting" }, nobody, nobody],
    [{ kind: "driving", until: 1500, isConfirmed: false }, nobody, { kind: "you", until: 1500 }],
    // It was given back in another window.
    [{ kind: "driving", until: 1500, isConfirmed: true }, nobody, nobody]
  ] as const)("belongs in step %j, while the service says %j, to %j", (step, server, driver) => {
    expect(heldDriver(step, server)).toEqual(driver)
  })

  it("keeps its place once it was there", () => {
    // An unknown state hides the segment even if it was shown before; "not_set_up" keeps one that
    // was.
    expect([
      isShown("unavailable", false),
      isShown("not_set_up", true),
      isShown(null, true)
    ]).toEqual([false, true, false])
  })
})

describe("a bot's terminal", () => {
  const ready = { state: "ready", url: "https://live.test/", expiresAt: 2000 } as const
  // Unchanged, this is a live ticket not yet used, which gives "take_over".
  const asked: TerminalInput = {
    answer: ready,
    connected: null,
    now,
    isDriving: true,
    isAsking: false,
    hasFailed: false
  }

  // A live connection outweighs a failure, and a new request turns "failed" into "starting". At
  // 3000 the ticket of 2000 has run out, which gives "ended".
  it.each([
    ["take_over", {}],
    ["driving", { connected: ready, hasFailed: true }],
    ["failed", { hasFailed: true }],
    ["starting", { hasFailed: true, isAsking: true }],
    ["starting", { answer: null }],
    ["give_back_first", { answer: { state: "busy" } }],
    ["busy", { answer: { state: "busy" }, isDriving: false }],
    ["ended", { now: 3000 }]
  ] as const)("stands at %s", (screen, change) => {
    expect(toTerminalScreen({ ...asked, ...change })).toBe(screen)
  })

  it("connects only who wants to drive, and only in time", () => {
    expect(ticketToConnect(asked)).toMatchObject({ url: ready.url })
    expect(ticketToConnect({ ...asked, isDriving: false })).toBeNull()
    expect(ticketToConnect({ ...asked, now: 3000 })).toBeNull()
    // Who is connected gets no second ticket.
    expect(ticketToConnect({ ...asked, connected: ready })).toBeNull()
  })
})
