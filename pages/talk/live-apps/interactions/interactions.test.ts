/*
 * Covers the interactions from the registry down to the request: adding and replacing, the round
 * of reserve, restore and accept, and the grouping into features. The sources `plan` and `list`
 * share one tool call and differ only in their resource, so both land in the same slot. That is
 * what lets the tests show where a replacement reaches further than one source.
 */
import { describe, expect, it } from "vitest"
import type { McpAppInteractionSource } from "#shared/records/mcp-apps/AppInteractions.ts"
import {
  getMcpAppInteractionSource,
  isSameProvider,
  isSameSource
} from "./getMcpAppInteractionSource.ts"
import { McpAppInteractionsRegistry } from "./McpAppInteractionsRegistry.ts"
import { registerMcpAppInteractions } from "./registerMcpAppInteractions.ts"

const sourceOf = (resourceUri: string): McpAppInteractionSource => ({
  toolCallId: "call",
  toolName: "show",
  resourceUri,
  integrationName: "market"
})
const says = (...texts: string[]) => ({
  content: texts.map((text) => ({ type: "text" as const, text }))
})
const plan = sourceOf("ui://plan")
const list = sourceOf("ui://list")

function begin() {
  const registry = new McpAppInteractionsRegistry()
  const chat = registry.of({ surface: "chat", contextId: "1" })
  // Reads what waits by reserving and restoring it. Each string is one entry: its interactions are
  // joined by a space, the texts within one interaction by a comma.
  const texts = () => {
    const entries = chat.reserve()
    chat.restore(entries)
    return entries.map(({ interactions }) =>
      interactions.map(({ content }) => content.map(({ text }) => text).join()).join(" ")
    )
  }
  return { registry, chat, texts }
}

it("keeps what each app adds, and only the last of what it replaces", () => {
  const { chat, texts } = begin()
  chat.update({ source: plan, ...says("a") }, "append")
  chat.update({ source: plan, ...says("b") }, "append")
  // An append without content adds nothing, not even an empty interaction.
  chat.update({ source: plan, ...says() }, "append")
  chat.update({ source: list, ...says("c") }, "append")
  expect(texts()).toEqual(["a b", "c"])
  // Replacing clears the slot of the whole tool call, so the "c" of `list` goes along with "a b".
  chat.update({ source: plan, ...says("d") }, "replace")
  expect(texts()).toEqual(["d"])
  // Blank texts count as nothing to tell, so this replacement leaves the slot empty.
  chat.update({ source: plan, ...says(" ", "") }, "replace")
  expect(texts()).toEqual([])
})

describe("a message", () => {
  it("that did not get through leaves what it carried to the next, before what came since", () => {
    const { chat, texts } = begin()
    chat.update({ source: plan, ...says("a") }, "append")
    chat.update({ source: list, ...says("b") }, "append")
    const taken = chat.reserve()
    // What the first message has reserved is not handed out a second time.
    expect(chat.reserve()).toEqual([])
    // "a" is reserved by now, so "c" cannot join its entry and starts one with an id of its own.
    chat.update({ source: plan, ...says("c") }, "append")
    chat.restore(taken)
    // The second call finds nothing reserved under these ids and changes nothing, so no entry
    // shows up twice.
    chat.restore(taken)
    expect(texts()).toEqual(["a", "b", "c"])
    // It gets through in the end.
    chat.accept(taken)
    // Accepting also removes entries that were restored and wait again. "c" was not in `taken` and
    // stays.
    expect(texts()).toEqual(["c"])
  })

  it("brings nothing back that the app has replaced meanwhile", () => {
    const { chat, texts } = begin()
    chat.update({ source: plan, ...says("old") }, "replace")
    const taken = chat.reserve()
    // The replacement empties the reserved list too, so the restore that follows finds no "old" to
    // bring back.
    chat.update({ source: plan, ...says("new") }, "replace")
    chat.restore(taken)
    expect(texts()).toEqual(["new"])
  })

  it("carries the apps of its own chat, and no more than a model can read", () => {
    const { registry, chat, texts } = begin()
    registry
      .of({ surface: "chat", contextId: "2" })
      .update({ source: plan, ...says("other") }, "replace")
    // 100,000 characters are over the limit of 32,000. The update is refused as a whole and the
    // slot stays as it was.
    const outcome = chat.update({ source: plan, ...says("x".repeat(100_000)) }, "replace")
    expect([outcome, texts()]).toEqual(["too-large", []])
  })
})

it("tells the service of each app once", () => {
  const entry = (id: string, source: McpAppInteractionSource) => ({
    id,
    source,
    interactions: [says(id)]
  })
  // The third entry has the source of the first, so its interactions join that feature, which
  // keeps the id "1".
  const features = registerMcpAppInteractions([
    entry("1", plan),
    entry("2", list),
    entry("3", plan)
  ])
  expect(features.map(({ feature }) => feature)).toEqual([
    { type: "mcp_app_interactions", id: "1", source: plan, interactions: [says("1"), says("3")] },
    { type: "mcp_app_interactions", id: "2", source: list, interactions: [says("2")] }
  ])
  expect(registerMcpAppInteractions([])).toEqual([])
})

it("tells the apps of a server that the user has set up by its integration", () => {
  // The tool call's integration has a name but no id, so the id comes from the provider.
  const own = { type: "mcp_server", integrationId: "mine" } as const
  const toolCall = { id: "1", name: "show", integration: { name: "my-server" } }
  const source = getMcpAppInteractionSource({ provider: own, toolCall, resourceUri: "ui://a" })
  expect(source).toEqual({
    toolCallId: "1",
    toolName: "show",
    resourceUri: "ui://a",
    integrationId: "mine",
    integrationName: "my-server"
  })
  // The provider is not equal even to itself, yet the sources below are, because the source
  // carries no provider of this type.
  expect(isSameProvider(own, own)).toBe(false)
  expect(isSameSource(source, { ...source })).toBe(true)
  const board = { type: "plugin", pluginName: "board" } as const
  expect(isSameProvider(board, { ...board })).toBe(true)
  expect(isSameProvider(board, undefined)).toBe(false)
})
