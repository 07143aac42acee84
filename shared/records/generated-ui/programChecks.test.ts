/*
 * Checks the helpers around generated interfaces on small values written out by hand: the texts
 * and JSON schema for models, the removal of one field, the counts of statements and the search
 * for a prop. No test leaves state for another, so they can run in any order.
 */
import { expect, it } from "vitest"
import { z } from "zod"
import { collectFromValue } from "./collectFromValue.ts"
import { addChildren, createComponentJsonSchema } from "./componentJsonSchema.ts"
import { componentSpecs } from "./componentSpecs.ts"
import { describeForModel } from "./describeForModel.ts"
import { removeFieldAt } from "./removeFieldAt.ts"
import { countCopies, countExpandedStatements } from "./statementCounts.ts"

it("describes a component by itself and its described props", () => {
  const props = z.object({
    a: z.string().describe("first"),
    b: z.string(),
    c: z.string().describe("last")
  })
  expect(describeForModel("A row.", props)).toBe("A row. `a`: first `c`: last")
  // Without a description the text starts with the first note, and no space is left in front.
  expect(describeForModel(undefined, props)).toBe("`a`: first `c`: last")
  expect(describeForModel("A row.", z.object({ b: z.string() }))).toBe("A row.")
})

it("lets the props of a component hold others, and keeps the rest", () => {
  const schema = {
    type: "object",
    properties: { id: { type: "string" }, children: { type: "null" } }
  }
  const changed = addChildren(schema, "Inside.")
  expect(changed).toEqual({
    type: "object",
    properties: {
      id: { type: "string" },
      children: {
        anyOf: [
          { type: "string" },
          { type: "array", items: { $ref: "#/definitions/LLMUIComponent" } }
        ],
        description: "Inside."
      }
    }
  })
  // The schema passed in must keep its old `children`: `addChildren` hands back a changed copy.
  expect(schema.properties.children).toEqual({ type: "null" })
})

it("names every component in the schema that models get", () => {
  const { definitions } = createComponentJsonSchema() as {
    definitions: { LLMUIComponent: { anyOf: { properties: { name: { const: string } } }[] } }
  }
  const names = definitions.LLMUIComponent.anyOf.map(({ properties }) => properties.name.const)
  // Compares the order as well, so the JSON schema has to follow the order of the table. The names
  // in `inputSpecs` must not turn up here.
  expect(names).toEqual(Object.keys(componentSpecs))
})

// Null stands for a path that removes nothing. A whole list item can't be removed, "0" is no place
// in a list, and `toString` is inherited rather than a field of the object.
it.each([
  { path: [], changed: { list: [{ a: 1, b: 2 }], other: { c: 3 } } },
  { path: ["list", 0, "a"], changed: { list: [{ b: 2 }], other: { c: 3 } } },
  { path: ["other"], changed: { list: [{ a: 1, b: 2 }] } },
  { path: ["list", 0], changed: null },
  { path: ["list", 7, "a"], changed: null },
  { path: ["list", "0", "a"], changed: null },
  { path: ["other", "missing"], changed: null },
  { path: ["other", "toString"], changed: null }
])("removes the field at $path", ({ path, changed }) => {
  const value = { list: [{ a: 1, b: 2 }], other: { c: 3 } }
  const result = removeFieldAt(value, path) as typeof value
  // `toBe` asks for the very same object, which is how a caller can tell that nothing was removed.
  if (changed) expect(result).toEqual(changed)
  else expect(result).toBe(value)
  if (path[0] === "list") expect(result.other).toBe(value.other)
  expect(value).toEqual({ list: [{ a: 1, b: 2 }], other: { c: 3 } })
})

// In the first case `a` counts itself and `b` twice, 1 + 1 + 1 = 3. In the circle `b` meets `a`
// while that is still open and adds nothing for it, so `b` is 1 and `a` is 2. A statement that is
// never written counts 1 but gets no entry among the copies.
it.each([
  {
    when: "one is used twice",
    references: { a: ["b", "b"], b: [] },
    sizes: { a: 3, b: 1 },
    copies: { a: 1, b: 2 }
  },
  {
    when: "two refer to each other",
    references: { a: ["b"], b: ["a"] },
    sizes: { a: 2, b: 1 },
    copies: { a: 1, b: 1 }
  },
  {
    when: "one is never written, and one never used",
    references: { a: ["gone"], c: ["a"] },
    sizes: { a: 2, c: 3, gone: 1 },
    copies: { a: 1, c: 0 }
  }
])("counts statements when $when", ({ references, sizes, copies }) => {
  const table = new Map(Object.entries(references as Record<string, string[]>))
  expect(Object.fromEntries(countExpandedStatements(table))).toEqual(sizes)
  expect(Object.fromEntries(countCopies(table, "a"))).toEqual(copies)
})

it("counts a long chain", () => {
  const length = 20_000
  const chain = new Map(Array.from({ length }, (_, index) => [`s${index}`, [`s${index + 1}`]]))
  // The last link points to `s20000`, which has no entry of its own and still counts, hence one
  // more than the length.
  expect(countExpandedStatements(chain).get("s0")).toBe(length + 1)
  expect(countCopies(chain, "s0").get(`s${length - 1}`)).toBe(1)
})

it("collects the texts of one prop, outer elements first", () => {
  const tree = [
    {
      typeName: "Row",
      props: { children: [picture("a", picture("b")), picture(3, [picture("c")])] }
    },
    { props: { children: picture("no element") } },
    "text"
  ]
  // `picture` puts `before` ahead of `src`, so a plain walk through the props would meet "b"
  // before "a". The number 3 is left out, yet "c" inside that picture is found.
  expect(collectFromValue(tree, "Image", "src")).toEqual(["a", "b", "c"])
})

function picture(src: unknown, inside?: unknown) {
  return {
    typeName: "Image",
    props: { before: inside, src }
  }
}
