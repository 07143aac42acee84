import type { Scene } from "./Scene.ts"

/** Needs an app that isn't connected. The connection is the answer. */
export const connectApp: Scene = {
  name: "connectApp",
  words: /\bconnect (?<app>\w+)/i,
  steps: {
    begin(bot, { memory }) {
      const name = memory["app"]!
      const inboxItemId = bot.ask({
        kind: "connect",
        botName: bot.state.botName,
        reason: "to read the orders there",
        app: { server: name.toLowerCase(), name }
      })
      return { step: "tell", waitsFor: inboxItemId, memory: { name } }
    },
    tell(bot, { memory, settled }) {
      if (settled?.status === "answered") {
        bot.ask({ kind: "notice", text: `${memory["name"]} is connected. I read the orders.` })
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
    begin: (bot) => ({
      step: "tell",
      waitsFor: bot.ask({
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
    }),
    tell(bot, { settled }) {
      const isSaved = settled?.kind === "plugin" && settled.answer?.choice === "save"
      if (isSaved) bot.ask({ kind: "notice", text: "From now on I know the tides." })
      return null
    }
  }
}

/** Proposes a project for several people. */
export const proposeProject: Scene = {
  name: "proposeProject",
  words: /\bmake a project of it\b/i,
  steps: {
    begin: (bot) => ({
      step: "tell",
      waitsFor: bot.ask({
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
    }),
    tell: () => null
  }
}
