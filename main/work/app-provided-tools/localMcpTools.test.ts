/*
 * Checks how local MCP tools enter the catalogue, and what their listing gives when the host is
 * off, fails or hangs. The merge tests lay tools beside one own group and look at the names added
 * and the number left out. The listing tests put a mocked host under the code and move the test
 * clock, so that no real time passes.
 */
import { it } from "@effect/vitest"
import { Effect, Fiber, Layer } from "effect"
import { TestClock } from "effect/testing"
import { expect, test } from "vitest"
import {
  APP_PROVIDED_TOOL_LIMITS,
  type AppProvidedTool
} from "#shared/records/app-provided-tools/index.ts"
import { addLocalMcpToolGroups } from "./addLocalMcpToolGroups.ts"
import { listToolsForWork } from "./listToolsForWork.ts"
import { LocalMcpHost, LocalMcpUnavailable, type LocalMcpTool } from "./LocalMcpHost.ts"

const aLocalTool = (fields: Partial<LocalMcpTool> = {}): LocalMcpTool => ({
  server: "Cellar",
  name: "measure",
  description: "Reads the thermometers",
  inputSchema: { type: "object" },
  approval: "ask",
  ...fields
})

const aCatalogTool = (name: string): AppProvidedTool => ({
  name,
  description: "",
  inputSchema: {},
  outputSchema: {},
  requiresConfirmation: false
})
const own = { groups: [{ name: "desktop", description: "", tools: [aCatalogTool("open_tab")] }] }

/** The names of what was added, by group. */
function add(...tools: readonly LocalMcpTool[]) {
  const { catalog, leftOutCount } = addLocalMcpToolGroups(own, tools)
  const added = catalog.groups.slice(own.groups.length)
  return {
    added: Object.fromEntries(added.map(({ name, tools }) => [name, tools.map((t) => t.name)])),
    leftOutCount
  }
}

test("a program's tools come as a group of their own, which asks unless the user said always", () => {
  // Each cheese takes two UTF-16 units, so after the leading "a" a pair starts at each odd index.
  // A cut at an even length falls inside a pair, and the half that remains has to go.
  const long = "🧀".repeat(APP_PROVIDED_TOOL_LIMITS.descriptionChars)
  const { catalog } = addLocalMcpToolGroups(own, [
    aLocalTool({ server: "My cellar", description: `a${long}` }),
    aLocalTool({ server: "My cellar", name: "log", approval: "always" })
  ])
  // The very same object: the merge checks the catalogue with Schema.is and does not decode it
  // into a new one.
  expect(catalog.groups[0]).toBe(own.groups[0])
  // "log" was offered second but stands first, because tools that run unasked are put before the
  // others.
  expect(catalog.groups[1]).toMatchObject({
    name: "My_cellar",
    description: "Tools of My cellar, an MCP server on the user's computer.",
    transport: "local_bridge",
    tools: [
      { name: "log", requiresConfirmation: false },
      { name: "measure", outputSchema: {}, requiresConfirmation: true }
    ]
  })
  expect(catalog.groups[1]?.tools[1]?.description.isWellFormed()).toBe(true)
})

test("nobody takes the place of another by its name", () => {
  const always = { approval: "always" } as const
  // The trailing space turns into an underscore, so "Desktop " is a name of its own. "desktop" is
  // the app's own group, and its one tool is left out.
  expect(add(aLocalTool({ server: "Desktop " }), aLocalTool({ server: "desktop" }))).toEqual({
    added: { Desktop_: ["measure"] },
    leftOutCount: 1
  })
  // Both names become a_b and both tools ask, so nothing tells them apart and both go.
  expect(add(aLocalTool({ name: "a b" }), aLocalTool({ name: "a.b" })).added).toEqual({})
  // Now one of the two runs unasked. It stays, and the one that asks cannot push it out by taking
  // its name.
  expect(add(aLocalTool({ name: "a b" }), aLocalTool({ name: "a.b", ...always })).added).toEqual({
    Cellar: ["a.b"]
  })
  // The same rule one level up: the groups share a_b, and the one with a tool that runs unasked
  // stays.
  expect(
    add(aLocalTool({ server: "a b" }), aLocalTool({ server: "a.b", name: "log", ...always })).added
  ).toEqual({ a_b: ["log"] })
  // Group names and tool names all differ here, yet both pairs join to a__b__c.
  expect(
    add(aLocalTool({ server: "a", name: "b__c" }), aLocalTool({ server: "a__b", name: "c" })).added
  ).toEqual({})
})

test("too many tools lose those first that ask", () => {
  const { toolsPerGroup, toolsInAll } = APP_PROVIDED_TOOL_LIMITS
  const many = (server: string, count: number) =>
    Array.from({ length: count }, (_, index) => aLocalTool({ server, name: `tool-${index}` }))
  // Offered last and one too many for the group. It still comes first, and a tool that asks is cut
  // in its stead.
  const unasked = aLocalTool({ name: "last", approval: "always" })
  const { added, leftOutCount } = add(...many("Cellar", toolsPerGroup), unasked)
  expect([added["Cellar"]?.[0], added["Cellar"]?.length]).toEqual(["last", toolsPerGroup])
  expect(leftOutCount).toBe(1)

  // These servers alone would fill the catalogue exactly, but the own "open_tab" already takes one
  // place. So the last of them is one tool too large and is skipped whole, while "small" after it
  // still fits with its single tool.
  const servers = Array.from({ length: toolsInAll / toolsPerGroup }, (_, index) => `s${index}`)
  const all = add(...servers.flatMap((server) => many(server, toolsPerGroup)), ...many("small", 1))
  expect(Object.keys(all.added)).toEqual([...servers.slice(0, -1), "small"])
  expect(all.leftOutCount).toBe(toolsPerGroup)
})

test("what is no tool is left out, and the rest stays", () => {
  // Both are dropped one by one before the group is built. If they got as far as the check of the
  // whole catalogue, they would take "measure" down with them.
  const nameless = aLocalTool({ name: "…" })
  const huge = aLocalTool({ name: "huge", inputSchema: { title: "a".repeat(100_000) } })
  expect(add(nameless, huge, aLocalTool())).toEqual({
    added: { Cellar: ["measure"] },
    leftOutCount: 2
  })
})

/**
 * A test gives only the members of the host that it needs; the host counts as on unless the test
 * says otherwise.
 */
const list = (host: Partial<LocalMcpHost["Service"]>) =>
  Effect.provide(
    listToolsForWork(),
    Layer.mock(LocalMcpHost, { isOn: Effect.succeed(true), ...host })
  )

it.effect("lists what this machine offers, and waits for nobody", () =>
  Effect.gen(function* () {
    const tools = [aLocalTool()]
    expect(yield* Effect.provide(listToolsForWork(), LocalMcpHost.off)).toEqual({ status: "off" })
    expect(yield* list({ listTools: Effect.succeed(tools) })).toEqual({ status: "listed", tools })
    const listTools = Effect.fail(new LocalMcpUnavailable({ message: "It has crashed" }))
    expect(yield* list({ listTools })).toEqual({ status: "unavailable" })
    // Forked, because the listing can only end once the clock moves past its three seconds.
    // Waiting for it right here would hang, since the line that moves the clock would not be
    // reached.
    const waiting = yield* Effect.forkChild(list({ listTools: Effect.never }))
    yield* TestClock.adjust("1 minute")
    expect(yield* Fiber.join(waiting)).toEqual({ status: "late" })
  })
)
