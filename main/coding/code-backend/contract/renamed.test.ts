/*
 * Pins down what `renamed` promises: ids change only under the project key, and whatever needs no
 * change comes back as the same object.
 */
import { expect, it } from "vitest"
import { renamed } from "./renamed.ts"

const toCloud = (id: string) => (id === "local" ? "cloud" : id)

it("renames projects at any depth, and nothing else", () => {
  const date = new Date()
  const other = { title: "local", at: date }
  const value = { items: [{ projectId: "local", title: "local" }, other], count: 1 }
  const result = renamed(value, toCloud)
  expect(result).toEqual({ items: [{ projectId: "cloud", title: "local" }, other], count: 1 })
  expect(result.items[1]).toBe(other)
  // No id is "local" any more, so even the outermost record is kept.
  expect(renamed(result, toCloud)).toBe(result)
})
