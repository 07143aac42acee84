/*
 * Pins down that parsing keeps types, fields and callback names without a schema of their own, yet
 * refuses a known type that is incomplete.
 */
import { expect, it } from "vitest"
import { contentChunkSchema } from "./ContentChunk.ts"

it.each([
  { what: "a chunk of an unknown type", chunk: { type: "hologram", rays: [1, { deep: true }] } },
  { what: "a field that is new", chunk: { type: "text", text: "Hi", tone: "warm" } },
  {
    what: "a callback of an unknown kind",
    chunk: {
      type: "task_callback",
      callbackId: "1",
      callbackName: "ask_the_stars",
      input: { star: "Vega" },
      result: { status: "pending" }
    }
  }
])("lets $what pass whole", ({ chunk }) => {
  expect(contentChunkSchema.parse(chunk)).toEqual(chunk)
})

it("refuses a chunk that lacks what its readers need", () => {
  // The union's loose last member must not catch a "text" chunk without its `text`.
  expect(contentChunkSchema.safeParse({ type: "text" }).success).toBe(false)
})
