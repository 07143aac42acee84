/*
 * Shows which plugins a bot has and serves one app, the plan of the market, with its page, its
 * tool calls and its messages. The catalogue is fixed in code, while a bot stores no more than a
 * list of plugin names. Requests to the app first pass a check of plugin id and version and are
 * then answered through the connector's app server or with a turn in a thread.
 */
import type { CallToolResult } from "@modelcontextprotocol/client"
import type { BotDocumentBody } from "#shared/records/bots/documentBodies.ts"
import { wakingEvent } from "#shared/records/bots/threadEvents.ts"
import type { BotContract } from "#shared/service/bots/botContract.ts"
import type { AppTool, CataloguePlugin, PluginVersion } from "#shared/service/bots/plugins.ts"
import { declarePolicy } from "../../app-sandbox/declaredPolicies.ts"
import { sandboxDomain } from "../../app-sandbox/sandboxDomain.ts"
import { appServers } from "../../app-servers/AppServers.ts"
import { findAppTools } from "../../app-servers/findAppTools.ts"
import type { GroupHandlers } from "../../base/serveContract.ts"
import type { Account } from "../../people/Account.ts"
import type { Bots } from "../Bots.ts"
import { ownerOf } from "../documents/BotDrive.ts"
import { notThere } from "../refuse.ts"
import type { StoredBot } from "../StoredBot.ts"

/** Of the plugin that the chief shows the market with. */
export const marketPlan: AppTool = {
  pluginId: "market-stalls",
  version: "1",
  server: "market-stalls",
  tool: "show-market-plan",
  title: "Plan of the market"
}

/** Plugins that every bot of this person can have. */
const catalogue: readonly CataloguePlugin[] = [
  { kind: "plugin", name: "Market stalls", on: true, shared: true, opens: ["**/*.stalls"] },
  { kind: "plugin", name: "Invoices", on: false, shared: true, opens: [] },
  { kind: "plugin", name: "Tide tables", on: true, shared: false, opens: ["*.tide", "*.csv"] }
]

/**
 * Both the page and the list of tools that apps may call come through this connector.
 */
const provider = { type: "connector", integrationId: marketPlan.server } as const

/**
 * A stored list decides alone, even an empty one, which turns everything off. The default counts
 * while the bot has no list, or when there is no bot. With ["Invoices"] stored, Invoices is on and
 * Market stalls is off, the opposite of their defaults.
 */
const isOnFor = (bot: StoredBot | null, { name, on }: CataloguePlugin): boolean =>
  bot?.plugins?.includes(name) ?? on

/** The view of a plugin that opens this document for its bot. */
export function pluginViewOf(bots: Bots, path: string): BotDocumentBody | null {
  // Taken by position, so Market stalls has to stay the first entry: its switch decides whether a
  // .stalls document opens as the plan.
  const [stalls] = catalogue
  if (!path.endsWith(".stalls") || !isOnFor(bots.store.find(ownerOf(path)), stalls!)) return null
  const { pluginId, version, server, tool } = marketPlan
  return { kind: "plugin_view", pluginId, version, server, tool }
}

export function plugins(account: Account, bots: Bots): GroupHandlers<BotContract["plugins"]> {
  return {
    catalogue({ botId }) {
      const bot = bots.store.find(botId)
      // Each entry is copied before its switch is set, because the catalogue is shared by all bots
      // and has to keep its defaults.
      return {
        plugins: catalogue.map((plugin) => Object.assign({}, plugin, { on: isOnFor(bot, plugin) }))
      }
    },
    setEnabled({ botId, enabled }) {
      // The new list replaces the old one as a whole, so a plugin that is missing from it is off
      // afterwards.
      bots.change(botId, (writer) => {
        writer.bot = { ...writer.bot, plugins: enabled.map(({ name }) => name) }
      })
    },
    // The app comes once, however many of the wanted plugins match it.
    apps: ({ plugins: wanted }) => ({ apps: wanted.some(isMarketPlan) ? [marketPlan] : [] }),
    async appPage({ tool: name, ...plugin }) {
      refuseUnknown(plugin)
      const client = await appServers.of(provider)
      const { tools } = await client.listTools()
      const { resourceUri = "" } = readUi(tools.find((tool) => tool.name === name))
      const { contents } = await client.readResource({ uri: resourceUri })
      const [page] = contents
      // A resource holds either text or binary data. Only its first content counts, and that has
      // to be text, since it goes out as HTML.
      if (!page || !("text" in page)) throw notThere("It has no page.")
      const domain = sandboxDomain(account, marketPlan.server)
      // The policy is declared before the answer names the domain, so it is there when the page is
      // opened.
      declarePolicy(domain, undefined)
      return { html: page.text, domain }
    },
    async callAppTool({ threadId, callId, server, tool, arguments: input, ...plugin }) {
      refuseUnknown(plugin)
      const appTools = await findAppTools(await appServers.of(provider))
      // A tool outside this list gets a refusal as a normal answer, not an error. It is neither
      // called nor shown in the thread.
      if (!appTools.some(({ name }) => name === tool)) {
        return { decision: "refused", message: "Apps may not call this tool." }
      }
      // The call is over before the turn begins, because the turn records its result. If the call
      // throws, no turn is written.
      const result = await appServers.call({ server, tool, arguments: input })
      bots.threads.begin({
        threadId,
        at: bots.clock.now(),
        events: [wakingEvent({ type: "app_used", title: marketPlan.title, tool })],
        // A result with isError shows up as a failed call in the thread, while the app still hears
        // "allowed": the decision speaks of permission, not of success.
        does: (turn) =>
          turn.call(`${server}.${tool}`, {
            id: callId,
            input,
            gives: textOf(result),
            publicMetadata: { mcp_meta: { structuredContent: result.structuredContent } },
            takesMs: 300,
            fails: result.isError === true
          })
      })
      return { decision: "allowed" }
    },
    appMessage({ threadId, text, idempotencyKey, ...plugin }) {
      refuseUnknown(plugin)
      // The prefix keeps this key apart from that of a user's message, which begins with "user-",
      // even if both carry the same idempotency key.
      bots.threads.begin({
        threadId,
        at: bots.clock.now(),
        key: `app-${idempotencyKey}`,
        text,
        does: (turn) => turn.say("I have it from the plan.")
      })
    }
  }
}

/**
 * Blocks of other types, such as images, are left out. Two text blocks end up on two lines.
 */
const textOf = ({ content }: CallToolResult): string =>
  content.flatMap((block) => (block.type === "text" ? block.text : [])).join("\n")

/** What the protocol's extension for apps says of a tool. */
const readUi = (tool: object | undefined): { readonly resourceUri?: string } => {
  // A missing tool and a tool without ui both end as an empty object, so the caller can take it
  // apart without a check.
  const { _meta: meta } = (tool ?? {}) as { readonly _meta?: { readonly ui?: object } }
  return meta?.ui ?? {}
}

/**
 * Throws, so a handler that calls it first does nothing further for a plugin it doesn't know.
 */
function refuseUnknown(plugin: PluginVersion): void {
  if (!isMarketPlan(plugin)) throw notThere("There is no such plugin.")
}

/**
 * The version has to match too: "market-stalls" in version "2" counts as unknown.
 */
const isMarketPlan = ({ pluginId, version }: PluginVersion): boolean =>
  pluginId === marketPlan.pluginId && version === marketPlan.version
