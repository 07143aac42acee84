/*
 * Runs the shared parsers of a call's arguments and errors, and two readers of this folder, over
 * well-formed and broken input.
 */
import { expect, it } from "vitest"
import { parseToolCallArguments, parseToolCallError } from "#shared/records/tool-calls/index.ts"
import { formatToolCallArguments } from "./formatToolCallArguments.ts"
import { readSearchPictures } from "./readSearchPictures.ts"

// Objects and lists come back as they are. Other text, whether valid JSON or not, is wrapped under
// `value`, while empty text and a bare number give an empty object.
it.each([
  { input: { a: 1 }, parsed: { a: 1 } },
  { input: "[1, 2]", parsed: [1, 2] },
  { input: "7", parsed: { value: 7 } },
  { input: "null", parsed: { value: null } },
  { input: "{half", parsed: { value: "{half" } },
  { input: "", parsed: {} },
  { input: 7, parsed: {} }
])("reads the arguments $input", ({ input, parsed }) => {
  expect(parseToolCallArguments(input)).toEqual(parsed)
})

// A code is split off when it stands in brackets or between the tool's prefix and a colon; leading
// digits alone stay in the message. "42" stays text though it is valid JSON, and "Error:" with
// nothing after it is kept as the message.
it.each([
  { error: " Error: no route to host ", parsed: { kind: "text", message: "no route to host" } },
  { error: ' <error>{"status":404}</error>', parsed: { kind: "json", json: { status: 404 } } },
  { error: " Error: ", parsed: { kind: "text", message: "Error:" } },
  { error: "42", parsed: { kind: "text", message: "42" } },
  {
    error: "Error executing tool files.read: NOT_FOUND: No such file\nTried twice",
    parsed: { kind: "text", code: "NOT_FOUND", message: "No such file\nTried twice" }
  },
  { error: "[503] Try later", parsed: { kind: "text", code: "503", message: "Try later" } },
  { error: "404 files were read", parsed: { kind: "text", message: "404 files were read" } }
])("reads the error $error", ({ error, parsed }) => {
  expect(parseToolCallError(error)).toEqual(parsed)
})

// Quotes show that the input was a string, so the same query appears with them from JSON text and
// without them from a record.
it.each([
  { parameters: { query: "milk" }, text: "milk" },
  { parameters: '{"query":"milk"}', text: '"milk"' },
  { parameters: "milk", text: '"milk"' },
  { parameters: { limit: 3 }, text: "" }
])("shows $parameters in one line", ({ parameters, text }) => {
  expect(formatToolCallArguments(parameters)).toBe(text)
})

it("finds the pictures of a search, as far as they can be shown", () => {
  const metadata = { original_page_url: "https://farm.test/" }
  const images = [{ title: "Cellar", url: "https://farm.test/a.png", metadata }, { title: "Lost" }]
  expect(readSearchPictures(JSON.stringify({ images }))).toEqual([
    { title: "Cellar", url: "https://farm.test/a.png", pageUrl: "https://farm.test/" }
  ])
  // A result without `images` gives undefined, not an empty list.
  expect(readSearchPictures({ sources: [] })).toBeUndefined()
})
