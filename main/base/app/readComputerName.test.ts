/*
 * Checks how the output of a made-up scutil run becomes a name: trimmed first, then refused when
 * it is empty, has a line break inside or holds a character that turns the text's direction.
 */
import { expect, it } from "vitest"
import { readComputerNameWithScutil } from "./readComputerName.ts"

it.each([
  { output: "Ada’s MacBook\n", name: "Ada’s MacBook" },
  { output: "\n", name: undefined },
  { output: "Two\nlines", name: undefined },
  { output: "turned \u202e round", name: undefined }
])("calls a Mac that says $output $name", async ({ output, name }) => {
  expect(await readComputerNameWithScutil(async () => output)).toBe(name)
})

// The rejection is caught and read as empty output, so callers see undefined and no error.
it("has no name for a Mac that doesn't answer", async () => {
  const name = readComputerNameWithScutil(() => Promise.reject(new Error("ETIMEDOUT")))
  expect(await name).toBeUndefined()
})
