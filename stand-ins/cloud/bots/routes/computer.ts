/*
 * Serves the routes for a bot's browser and terminal: watching, taking over, giving back, sign-ins
 * and the network. What belongs to one bot is looked up in the store by its id, while holds,
 * sign-ins and allowed domains live in the one `BotComputer` that all bots share. Watching and
 * taking over first pass through `browserOf`, which throws unless the browser can be used.
 */
import { TRPCError } from "@trpc/server"
import type { HeldBrowser } from "#shared/records/bots/botWorkspace.ts"
import type { BotContract } from "#shared/service/bots/botContract.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import type { Bots } from "../Bots.ts"
import type { BotComputer } from "../computer/BotComputer.ts"
import { openLivePage } from "../computer/liveTickets.ts"
import { notThere } from "../refuse.ts"

/**
 * The code in the cause tells apart refusals that share PRECONDITION_FAILED, such as "busy" and
 * "not_set_up".
 */
const refuseComputer = (computerCode: string, message: string): TRPCError =>
  new TRPCError({
    code: "PRECONDITION_FAILED",
    message,
    cause: new RefusalDetails({ computerCode })
  })

/**
 * Wants lower case and at least one dot. "tidewater.example" passes; "localhost",
 * "Tidewater.example", "*.example" and anything with a scheme or a path do not.
 */
const domainName = /^(?:[a-z\d](?:[a-z\d-]*[a-z\d])?\.)+[a-z\d-]+$/

export function computer(bots: Bots, shared: BotComputer): GroupHandlers<BotContract["computer"]> {
  const { clock } = bots
  // Returns a browser that is neither missing, nor yet to be set up, nor unavailable, and throws
  // for the rest. An unknown bot is NOT_FOUND, the other cases carry a computer code.
  const browserOf = (botId: string): HeldBrowser => {
    const bot = bots.store.find(botId)
    if (!bot) throw notThere("There is no such bot.")
    const { browser } = bot.state
    if (!browser || browser.state === "not_set_up") {
      throw refuseComputer("not_set_up", "It has no browser.")
    }
    if (browser.state === "unavailable") throw refuseComputer("unavailable", "It doesn't answer.")
    return browser
  }
  return {
    watch({ botId }) {
      // Called for its refusals; the browser itself is not needed here.
      browserOf(botId)
      return { ...openLivePage(shared, botId, "browser", clock.now()), now: clock.now() }
    },
    terminal({ botId }) {
      const now = clock.now()
      // Unlike `watch`, this reports a missing bot or browser as a state and does not throw. Any
      // hold on the shared computer makes the terminal busy, whichever bot it concerns.
      if (!bots.store.find(botId)?.state.browser) return { state: "not_set_up", now }
      if (shared.isHeld) return { state: "busy", now }
      return { state: "ready", ...openLivePage(shared, botId, "terminal", now), now }
    },
    takeOver({ botId, isHeld = false }) {
      browserOf(botId)
      // With `isHeld` the caller claims to hold the browser already and wants to keep it. If that
      // hold has ended, the call is refused and does not quietly start a new one. Without the flag
      // a new hold may begin.
      if (isHeld && shared.heldUntil(botId) === null) {
        throw refuseComputer("not_allowed", "It was given back.")
      }
      return { until: shared.takeOver(botId), now: clock.now() }
    },
    giveBack: ({ botId }) => shared.giveBack(botId),
    signIns: () => ({ signIns: [...shared.signIns] }),
    signOutEverywhere: () => ({ done: shared.signOutEverywhere() }),
    network: () => shared.network,
    setNetwork({ domains }) {
      // Finds the first bad name, so ["tidewater.example", "localhost"] is refused with
      // "domains.1: localhost…". Without a list there is nothing to check: the result is -1, and
      // the missing list is stored as it came. An empty list passes too.
      const wrong = domains?.findIndex((domain) => !domainName.test(domain)) ?? -1
      if (wrong !== -1) {
        const message = `domains.${wrong}: ${domains![wrong]} is no name of a website`
        throw new TRPCError({ code: "BAD_REQUEST", message })
      }
      // Checked after the names, so a bad list is a BAD_REQUEST even while somebody drives.
      // Nothing has been changed up to here.
      if (shared.isHeld) throw refuseComputer("busy", "Somebody drives a browser.")
      shared.network = { domains }
      return shared.network
    }
  }
}
