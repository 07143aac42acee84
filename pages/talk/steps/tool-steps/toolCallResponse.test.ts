import { expect, it } from "vitest"
import { getToolCallResponse, partitionResult } from "./toolCallResponse.ts"

const picture = { type: "image_url", url: "a" }
const text = (text: string) => ({ type: "text", text })

it.each([
  ["a", { output: "a" }],
  [null, {}],
  [{ a: 1 }, { structuredResult: { a: 1 } }],
  [[text("a"), picture, text("b")], { output: "a\nb", structuredResult: [picture] }],
  [[picture], { structuredResult: [picture] }],
  [[], {}]
])("parts %j", (result, parts) => {
  expect(partitionResult(result)).toStrictEqual(parts)
})

it.each([
  ['Error: {"status":404}', true, { kind: "json", json: { status: 404 }, isError: true }],
  ["[503] Try later", true, { kind: "error", message: "Try later", code: "503" }],
  [" ", true, { kind: "json", json: " ", isError: false }],
  ['{"a":1}', false, { kind: "json", json: { a: 1 }, isError: false }],
  [[text("null")], false, { kind: "json", json: "null", isError: false }],
  [undefined, false, { kind: "json", json: null, isError: false }]
])("shows %j, failed: %s", (result, isFailed, response) => {
  expect(getToolCallResponse(result, isFailed)).toStrictEqual(response)
})
