/*
 * Checks the helpers behind a session's live apps: name and icon, page source, metadata, display
 * mode, arrivals, and the context that messages carry. Most tests feed hand-made parts to pure
 * functions. The last one runs against the shared interaction store, so its steps build on each
 * other and their order matters.
 */
import { expect, it } from "vitest"
import type { McpAppInteractionSource } from "#shared/records/mcp-apps/AppInteractions.ts"
import { chatAppInteractions } from "../../talk/live-apps/index.ts"
import type { CodeMcpAppPart } from "../session/index.ts"
import { carryAppContext } from "./carryAppContext.ts"
import { resolveMcpDisplayModeTransitionTarget } from "./displayMode.ts"
import { mcpAppDisplay } from "./mcpAppDisplay.ts"
import { findArrivedApp } from "./panel/findArrivedApp.ts"
import { sessionAppContext } from "./sessionAppContext.ts"
import { toBridgeToolCall } from "./toBridgeToolCall.ts"
import { toMcpAppPageSource } from "./toMcpAppPageSource.ts"

/**
 * Fields of the tool call are merged into the default call, while other fields replace the
 * defaults whole. A test can thus name a new icon and still keep the id and the name "split".
 */
const aPart = (id: string, { toolCall = {}, ...fields }: Partial<Record<string, unknown>> = {}) =>
  ({
    type: "mcp_app_resource",
    uri: "ui://budget",
    status: "completed",
    provider: { type: "mcp_server", server: "budget" },
    toolCall: { id, name: "split", ...(toolCall as object) },
    ...fields
  }) as unknown as CodeMcpAppPart

const icon = { variant: "grey", glyph: "plugin" }
const plugins = new Map([["p", { displayName: "Pluto", icon }]])
const ofPlugin = { provider: { type: "plugin", pluginName: "p", server: "s" } }
// Blank names are passed over and the rest are trimmed, so " " and then " Mail " give "Mail". The
// plugin that is gone keeps the plugin type with a null icon, because the provider decides the
// type and not the directory.
it.each([
  { of: "a server", part: aPart("1"), name: "split", icon: { type: "generic" } },
  {
    of: "an integration without a full name",
    part: aPart("1", {
      toolCall: { integration: { displayName: " ", name: " Mail " }, icon: "x" }
    }),
    name: "Mail",
    icon: { type: "url", src: "x" }
  },
  { of: "a plugin", part: aPart("1", ofPlugin), name: "Pluto", icon: { type: "plugin", icon } },
  {
    of: "a plugin that is gone, and nothing else",
    part: aPart("1", { provider: { type: "plugin", pluginName: "x" }, toolCall: { name: " " } }),
    name: "App",
    icon: { type: "plugin", icon: null }
  }
])("names and draws the app of $of", ({ part, name, icon: shown }) => {
  expect(mcpAppDisplay(part, plugins, "App")).toEqual({ name, icon: shown })
})

it("finds the apps of connectors at the service, and all others on the machine", () => {
  const local = { type: "plugin", pluginName: "p", server: "s" } as const
  expect(toMcpAppPageSource(local)).toMatchObject({ type: "local", server: "s" })
  // A connector has a server as well, so this shows that its type decides and not the mere
  // presence of a server.
  const connector = { type: "connector", integrationId: "i", server: "s" } as const
  expect(toMcpAppPageSource(connector).type).toBe("integration")
  expect(toMcpAppPageSource(undefined).type).toBe("integration")
})

it("gives an app of its call's metadata only what its server has said", () => {
  const mcp_meta = { structuredContent: { total: 1 } }
  const toolCall = { publicMetadata: { mcp_meta } }
  expect(toBridgeToolCall(aPart("1", { toolCall })).publicMetadata).toEqual({ mcp_meta })
  // A number does not fit the schema, so a completed call loses the whole field instead of passing
  // the odd value on.
  const odd = { publicMetadata: { mcp_meta: 3 } }
  expect(toBridgeToolCall(aPart("1", { toolCall: odd }))).not.toHaveProperty("publicMetadata")
  // While a call runs nothing is filtered: the very same object comes back, even with metadata
  // that a completed call would lose.
  const running = aPart("1", { toolCall: odd, status: "running" })
  expect(toBridgeToolCall(running)).toBe(running.toolCall)
})

it.each([
  { app: "fullscreen", parent: null, now: "inline", next: "fullscreen" },
  { app: "inline", parent: "fullscreen", now: "inline", next: "fullscreen" },
  { app: "fullscreen", parent: "inline", now: "inline", next: "fullscreen" },
  { app: null, parent: "inline", now: "inline", next: null }
] as const)("moves from $now to $next", ({ app, parent, now, next }) => {
  // A wish equal to the present mode counts as none. In the second case the app asks for inline
  // while it is inline, so the fullscreen of the parent gets its turn.
  const requests = {
    appRequestedMode: app,
    parentRequestedDisplayMode: parent,
    displayMode: now
  }
  expect(resolveMcpDisplayModeTransitionTarget(requests)).toBe(next)
})

it.each([
  { when: "the latest stands beside the session", picked: "b", settled: "c", arrived: "c" },
  { when: "the user has gone back to an older one", picked: "a", settled: "c" },
  { when: "the new one is still at work", picked: "b", settled: "" },
  { when: "an app of another page stands there", picked: "x", settled: "c" }
])("puts a new app in the place of the old one: $when", ({ picked, settled, arrived }) => {
  // The part "c" is the only one missing from the known ids, and "x" belongs to another page. With
  // "b" picked, the newest known part of the page is on show, so "c" may replace it; with "a"
  // picked it may not.
  const parts = [aPart("a"), aPart("b"), aPart("x", { uri: "ui://map" }), aPart("c")]
  // A Set made from a string holds its characters, so "c" settles that one call and "" settles
  // none.
  const found = findArrivedApp({
    parts,
    knownIds: new Set(["a", "b", "x"]),
    settledIds: new Set(settled),
    pickedKey: picked
  })
  expect(found?.toolCall.id).toBe(arrived)
})

const sourceOf = (toolCallId: string, fields: Partial<McpAppInteractionSource> = {}) => ({
  toolCallId,
  toolName: "split",
  resourceUri: "ui://budget",
  integrationName: "budget",
  ...fields
})
it("takes along what people did in apps until a message has carried it", () => {
  // This fills the shared holder that the next line takes apart, so it has to run first.
  carryAppContext()
  const { take, acceptSubmission } = sessionAppContext.current!
  const interactions = chatAppInteractions.of({ surface: "code", contextId: "s" })
  const tell = (source: McpAppInteractionSource, text: string) =>
    interactions.update({ source, content: [{ type: "text", text }] }, "replace")
  expect(take("s", "nothing")).toBeUndefined()

  // The app "b" speaks before "a", yet the summary below begins with "a", because entries are
  // sorted by the id of their call.
  tell(sourceOf("b"), "Half")
  const provider = { type: "connector", integrationId: "i" } as const
  tell(sourceOf("a", { provider, integrationId: "i" }), "All")
  // The key "lost" is never accepted, which stands for a message that did not get through.
  const context = take("s", "lost")
  expect(context).toEqual({
    summary: `budget — split
Tool call: a
Resource: ui://budget

All

---

budget — split
Tool call: b
Resource: ui://budget

Half`,
    source: {
      type: "mcp_app",
      apps: [
        {
          toolCallId: "a",
          toolName: "split",
          appName: "budget",
          resourceUri: "ui://budget",
          integrationId: "i"
        },
        { toolCallId: "b", toolName: "split", appName: "budget", resourceUri: "ui://budget" }
      ]
    }
  })
  // That message has not arrived: the next one takes the same. What came later waits for another one.
  expect(take("s", "sent")).toEqual(context)
  // This comes after "sent" has taken its entries, so accepting "sent" must not remove it.
  tell(sourceOf("b"), "Third")
  acceptSubmission("sent")
  // The pattern is anchored at the start, so it also proves that the entry of "a" is gone. The s
  // flag lets the dot run across line breaks.
  expect(take("s", "next")?.["summary"]).toMatch(/^budget — split\nTool call: b.*Third$/s)
  expect(take("other", "next")).toBeUndefined()
})
