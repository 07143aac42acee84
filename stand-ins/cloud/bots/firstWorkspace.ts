/*
 * Describes the surroundings of one sample bot: its model, its apps and their permissions, the
 * rules behind them, and the sources it has read. It returns a part of the state without changing
 * the bot; firstBots.ts applies it with `bot.change`.
 */
import type { BotState } from "#shared/records/bots/BotState.ts"
import type { BotWriter } from "./BotWriter.ts"

const hourMs = 60 * 60 * 1000

/** What the market watcher may do, works with and has read. */
export function workspaceOfMarketWatcher(bot: BotWriter): Partial<BotState> {
  // At least two threads must exist already, since the sources below read the ids of the first and
  // the second.
  const { orchestrator, threads } = bot.state
  // Hours count back from the bot's own time: 70 is a little under three days before `bot.now`.
  const seen = (threadId: string, hoursAgo: number) => ({
    threadId,
    seenAt: bot.now - hoursAgo * hourMs
  })
  // A `ruleId` on a tool must match an entry in `toolRules`, as it does for sending mail. The
  // other rule belongs to the browser, which isn't among the apps. A source without a web page has
  // null as its `href`.
  return {
    modelChoice: {
      label: "Medium 4",
      workspaceName: "Tidewater Studio",
      reason: "preferred_not_served",
      preferredLabel: "Large 3",
      provider: "Oska"
    },
    approvalMode: "ask",
    browser: { state: "running", driver: { kind: "nobody" } },
    apps: [
      {
        server: "gmail",
        name: "Gmail",
        level: "asks",
        onItsOwn: [
          { name: "search_messages", title: "Search mail" },
          { name: "send_message", title: "Send mail", ruleId: "mail-to-birgit" }
        ],
        asksFirst: [{ name: "delete_message", title: "Delete mail" }],
        byMode: [{ name: "label_message", title: "Label mail" }]
      },
      {
        server: "github",
        name: "GitHub",
        level: "reads",
        onItsOwn: [{ name: "search_code", title: "Search code" }],
        asksFirst: [],
        byMode: []
      }
    ],
    toolRules: [
      {
        ruleId: "mail-to-birgit",
        server: "gmail",
        title: "Send mail",
        scope: "birgit@brygga.example"
      },
      {
        ruleId: "market-site",
        server: "browser",
        title: "Use the website",
        scope: "harbourmarket.example"
      }
    ],
    sources: [
      {
        uri: "https://harbourmarket.example/prices",
        kind: "web",
        title: "Prices of today",
        href: "https://harbourmarket.example/prices",
        connector: null,
        connectorName: null,
        connectorIconUrl: null,
        sightings: [seen(orchestrator.id, 3), seen(threads[0]!.id, 70)]
      },
      {
        uri: "gmail:18c2f",
        kind: "gmail",
        title: "Stalls for June",
        href: null,
        connector: "gmail",
        connectorName: "Gmail",
        connectorIconUrl: null,
        sightings: [seen(threads[1]!.id, 130)]
      }
    ]
  }
}
