/*
 * Checks that a server card and a tool configuration come out of decoding with nothing lost. The
 * card has its signed names replaced, while the configuration keeps its names as they are.
 */
import { expect, it } from "vitest"
import { MCPServerCard } from "./serverCard.ts"
import { ToolExecutionConfiguration } from "./toolExecution.ts"

const inputSchema = { type: "object" }

it("reads a server's card, with what the schema does not know", () => {
  const card = MCPServerCard.parse({
    $schema: "https://cards.test/1",
    name: "tide tables",
    version: "2",
    title: null,
    tools: [{ name: "next-tide", inputSchema, _meta: { ui: 1 }, cost: 3 }],
    resources: "dynamic",
    _meta: { region: "north" },
    founded: 1871
  })
  // `cost` and `founded` are in no schema and still come through, and the null title stays null.
  expect(card).toEqual({
    dollarSchema: "https://cards.test/1",
    name: "tide tables",
    version: "2",
    title: null,
    tools: [{ name: "next-tide", inputSchema, meta: { ui: 1 }, cost: 3 }],
    resources: "dynamic",
    meta: { region: "north" },
    founded: 1871
  })
})

it.each([
  { when: "names", selection: ["read", "list"] },
  { when: "properties", selection: { read_only: true } },
  { when: "an expression", selection: { and: [{ read_only: true }, { not: ["delete"] }] } }
])("takes tools selected by $when", ({ selection }) => {
  // `toolProperties` would take the expression too, as an empty object, but on a tie the earlier
  // option wins.
  const configuration = { skip_confirmation: selection, include: null }
  expect(ToolExecutionConfiguration.parse(configuration)).toEqual(configuration)
})
