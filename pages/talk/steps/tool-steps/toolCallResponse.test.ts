/*
 * Checks how a tool's answer is split into text and other values, how it becomes JSON or an error,
 * and how pictures are taken out. Strict equality matters here: a key that holds undefined would
 * not pass for an absent one.
 */
import { expect, it } from "vitest"
import { getToolCallResponse, partitionResult, separatePictures } from "./toolCallResponse.ts"

/**
 * Neither a text nor a picture with data of its own, so partitioning keeps it as a structured
 * value.
 */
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

// A blank failure is not read as an error, and the text "null" stays a text because parsing it
// yields nothing to show.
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

it("takes pictures out of a result, and nothing else", () => {
  const chart = { type: "image", mimeType: "image/png", data: "iVBO" }
  // The pattern for picture types refuses this one, so the chunk stays among the others.
  const strange = { type: "image", mimeType: "text/html;x", data: "PGI+" }
  expect(separatePictures([text("a"), chart, strange])).toStrictEqual({
    pictures: [{ src: "data:image/png;base64,iVBO" }],
    others: [text("a"), strange]
  })
  // When only pictures came, the rest is undefined and not an empty list.
  expect(separatePictures([chart]).others).toBeUndefined()
  const scratch = { type: "file_url", fileName: "a.png", mimeType: "image/png", url: "/a.png" }
  const table = { ...scratch, fileName: "__emitted_b.csv", mimeType: "text/csv" }
  const plot = { ...scratch, fileName: "__emitted_plot.png", url: "/plot.png" }
  // Only the plot passes every test: the scratch file lacks the "__emitted_" prefix, the table is
  // no image, and this address is not on the list of allowed ones.
  const foreign = { ...plot, url: "https://evil.test/plot.png" }
  expect(separatePictures([null, scratch, table, plot, foreign])).toStrictEqual({
    pictures: [{ src: "/plot.png" }],
    others: [null, scratch, table, foreign]
  })
  expect(separatePictures("a")).toStrictEqual({ pictures: [], others: "a" })
})
