/*
 * Serves the list of bots and what can be done to one: hiring, renaming, setting what its apps may
 * do, and archiving. Ended bots stay in the store, so their names can still be shown, but they
 * take up neither a name nor a place. Hiring writes the bot to the store first and then sets it to
 * work, either with a scene that fits its assignment or with a short greeting.
 */
import type { AppAccess } from "#shared/records/bots/botAccess.ts"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { BotContract } from "#shared/service/bots/botContract.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import type { Bots } from "../Bots.ts"
import { listBot } from "../listBot.ts"
import { newBot } from "../newBot.ts"
import { notThere, refuseFor } from "../refuse.ts"
import { says } from "../scenes/asked.ts"
import { findScene } from "../scenes/scenes.ts"

const maxKivets = 20

export function kivets(bots: Bots): GroupHandlers<BotContract["kivets"]> {
  const { store, clock } = bots
  // Paused bots count as present too; just the ended ones don't.
  const present = () => store.all.filter(({ standing }) => standing !== "ended")
  return {
    list: () => ({ kivets: present().map((bot) => listBot(bot, clock.now())), maxKivets }),
    ended: ({ botIds }) => ({
      ended: store.all
        .filter(({ botId, standing }) => standing === "ended" && botIds.includes(botId))
        .map(({ botId, state, endedFor }) => ({ botId, name: state.botName, endedFor }))
    }),
    hire({ name, role, assignment, updateCadence, look, idempotencyKey }) {
      // Has to come before the checks below. A repeated call with the same key would otherwise
      // find its own bot and be refused as "name_taken". Ended bots are searched as well, so an
      // old key never hires twice.
      const known = store.all.find(({ hireKey }) => hireKey === idempotencyKey)
      if (known) return { botId: known.botId }
      const others = present()
      const isTaken = others.some(({ state }) => isSameName(state.botName, name))
      if (isTaken) throw refuseFor("name_taken", `There is a ${name} already.`)
      // With 19 present there is room for one more, with 20 the next is refused.
      if (others.length >= maxKivets) {
        throw refuseFor("too_many_kivets", `Nobody can have more than ${maxKivets}.`)
      }
      // The cadence becomes part of the assignment the bot keeps. The scene further down is looked
      // up by the bare assignment, so the added lines can't affect which one is found.
      const job = updateCadence ? `${assignment}\n\nReports: ${updateCadence}` : assignment
      const bot = newBot({
        name: name.trim(),
        role,
        assignment: job,
        now: clock.now(),
        taken: store.ids,
        look
      })
      // Must come before the bot is begun or woken, as those calls are given nothing but its id.
      store.write({ ...bot, hireKey: idempotencyKey })
      const scene = findScene(assignment)
      if (scene) bots.begin(bot.botId, scene.name, scene.memory, { text: assignment })
      else bots.change(bot.botId, (writer) => writer.wake({ text: assignment, does: readsIn }))
      return { botId: bot.botId }
    },
    update({ botId, name, look }) {
      if (!store.find(botId)) throw notThere()
      // The bot itself is left out, so it may change "Market watcher" to "market Watcher" without
      // running into its own name.
      const others = present().filter((bot) => bot.botId !== botId)
      if (name !== undefined && others.some(({ state }) => isSameName(state.botName, name))) {
        throw refuseFor("name_taken", `There is a ${name} already.`)
      }
      bots.change(botId, (writer) => {
        if (name !== undefined) {
          writer.change({ botName: name.trim() })
          // The main thread carries the name of its bot and is renamed along with it, except for
          // the chief, whose thread keeps its title.
          if (botId !== OSKA_BOT_ID) {
            writer.changeThread(writer.state.orchestrator.id, { title: name.trim() })
          }
        }
        // A name or look that is undefined stays as it is, so either can be changed alone.
        if (look !== undefined) writer.bot = { ...writer.bot, avatarLook: look, avatarSeed: 0 }
      })
    },
    // Changes the level of the one app with that server. Where `apps` is missing it is stored as
    // null, not as an empty list.
    setLevel({ botId, server, level }) {
      bots.change(botId, (writer) =>
        writer.change({
          apps:
            writer.state.apps?.map((app) => (app.server === server ? { ...app, level } : app)) ??
            null
        })
      )
    },
    // The rule goes from both places that know it, the list of rules and the apps whose tools ran
    // by it. Both must change together, or a tool would still be shown as allowed by a rule that
    // is gone.
    revokeRule({ botId, ruleId }) {
      bots.change(botId, (writer) => {
        const { apps, toolRules } = writer.state
        writer.change({
          toolRules: toolRules?.filter((rule) => rule.ruleId !== ruleId) ?? null,
          apps: apps?.map((app) => withoutRule(app, ruleId)) ?? null
        })
      })
    },
    archive({ botId }) {
      // The chief can't be archived and gets the same answer as a bot that doesn't exist.
      if (botId === OSKA_BOT_ID || !store.find(botId)) throw notThere()
      bots.change(botId, (writer) => {
        for (const { id } of writer.state.threads) writer.changeThread(id, { status: "archived" })
        for (const item of writer.state.inbox) {
          const { inboxItemId, status } = item as { inboxItemId: string; status: string }
          // Questions still open are closed with a reason; those settled before keep their
          // answers.
          if (status === "open") writer.settle(inboxItemId, { closedReason: "archived" })
        }
        // Running work and orders are dropped, but the record stays: `ended` takes the name and
        // the reason from it.
        writer.bot = {
          ...writer.bot,
          standing: "ended",
          endedFor: "You archived it",
          running: [],
          orders: []
        }
      })
    }
  }
}

/** What it did by that rule, it asks about from then on. */
function withoutRule(app: AppAccess, ruleId: string): AppAccess {
  // If a rule let "send" and "delete" run, both move to the end of `asksFirst`, without the rule's
  // id. Tools allowed by another rule stay where they are.
  const allowed = app.onItsOwn.filter((tool) => tool.ruleId === ruleId)
  return {
    ...app,
    onItsOwn: app.onItsOwn.filter((tool) => tool.ruleId !== ruleId),
    asksFirst: [...app.asksFirst, ...allowed.map(({ name, title }) => ({ name, title }))]
  }
}

const readsIn = says("I read in, and tell you when I begin.")

/**
 * Spaces around a name and upper or lower case make no difference: " Market Watcher" is the same
 * as "market watcher".
 */
const isSameName = (one: string, other: string): boolean =>
  one.trim().toLowerCase() === other.trim().toLowerCase()
