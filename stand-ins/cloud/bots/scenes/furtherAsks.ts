/*
 * Holds three short scenes in which a bot puts one card into the inbox and waits for it: to
 * connect an app, to keep a plugin, to make a project. Each goes from `begin` to `tell`, and
 * `waitsFor` ties the two together by the id of the card. What `tell` does depends on how the card
 * was settled, except for the project, where nothing follows.
 */
import { asked, says } from "./asked.ts"
import type { Scene } from "./Scene.ts"

/** Needs an app that isn't connected. The connection is the answer. */
export const connectApp: Scene = {
  name: "connectApp",
  words: /\bconnect (?<app>\w+)/i,
  steps: {
    // The pattern takes a single word, so "connect Notion please" gives the name "Notion" and the
    // server "notion". The name is shown as it was typed, and the lower-case form serves as the
    // server's id.
    begin(bot, { memory }) {
      const name = memory["app"]!
      const inboxItemId = bot.ask({
        kind: "connect",
        botName: bot.state.botName,
        reason: "to read the orders there",
        app: { server: name.toLowerCase(), name }
      })
      bot.wake({ does: asked(inboxItemId, `Connect ${name}?`, `I need ${name} for that.`) })
      return { step: "tell", waitsFor: inboxItemId, memory: { name } }
    },
    // Goes by the card's status alone, as there is no choice to read. A card that ended in another
    // way ends the scene without a word.
    tell(bot, { memory, settled }) {
      if (settled?.status === "answered") {
        bot.ask({ kind: "notice", text: `${memory["name"]} is connected. I read the orders.` })
        bot.wake({ does: says("Thank you. I read the orders.") })
      }
      return null
    }
  }
}

/** Has written a plugin for itself. */
export const savePlugin: Scene = {
  name: "savePlugin",
  words: /\bmake (?:yourself )?a plugin\b/i,
  steps: {
    begin(bot) {
      const inboxItemId = bot.ask({
        kind: "plugin",
        botName: bot.state.botName,
        plugin: {
          pluginId: "tide-tables",
          version: "1",
          name: "Tide tables",
          summary: "Reads when the ferries can land",
          tools: [
            { name: "read_tides", changesThings: false },
            { name: "book_berth", changesThings: true }
          ]
        }
      })
      bot.wake({ does: asked(inboxItemId, "Keep the plugin?", "It reads the tides.") })
      return { step: "tell", waitsFor: inboxItemId }
    },
    // Anything but the choice "save" counts as a no, also a card that closed without an answer.
    // The bot speaks in both cases, but the notice comes only with a saved plugin.
    tell(bot, { settled }) {
      const isSaved = settled?.kind === "plugin" && settled.answer?.choice === "save"
      if (isSaved) bot.ask({ kind: "notice", text: "From now on I know the tides." })
      bot.wake({ does: says(isSaved ? "From now on I know the tides." : "I forget it again.") })
      return null
    }
  }
}

/** Proposes a project for several people. */
export const proposeProject: Scene = {
  name: "proposeProject",
  words: /\bmake a project of it\b/i,
  steps: {
    // The project gets a fresh id in each run, so two proposals with the same name stay apart.
    begin(bot) {
      const inboxItemId = bot.ask({
        kind: "project",
        botName: bot.state.botName,
        project: {
          projectId: crypto.randomUUID(),
          name: "Midsummer market",
          emoji: "🌼",
          goal: "Forty stalls on the quay, and a permit by May",
          memberIds: []
        }
      })
      bot.wake({
        does: asked(inboxItemId, "Make a project of it?", "Others should see this, too.")
      })
      return { step: "tell", waitsFor: inboxItemId }
    },
    tell: () => null
  }
}
