/*
 * Covers how special addresses in a text decide where pictures stand: first which addresses a text
 * yields, then how the chunks are ordered by them.
 */
import { expect, it } from "vitest"
import type { ContentChunk } from "#shared/records/chat/index.ts"
import { extractMarkdownLinkHrefs } from "./placementHrefs.ts"
import { resolveSpecialUriContentChunks } from "./specialUriContentChunks.ts"

// The first text has no "![" and takes the quick pattern search, where angle brackets allow a
// space in the address. The other two are parsed: an ordinary picture yields nothing, and neither
// does a link inside code.
it.each([
  ["[a]( <generated-image://a b> 'c') [b](/b)", ["generated-image://a b", "/b"]],
  ["![A](generated-image://a) ![b](/b.png) [c](/c)", ["generated-image://a", "/c"]],
  ["`[a](/a)` ![b](/b.png)", []]
])("finds what %s places", (text, hrefs) => {
  expect(extractMarkdownLinkHrefs(text)).toEqual(hrefs)
})

it("shows a picture where the text places it, else at the end of a complete answer", () => {
  const text: ContentChunk = { type: "text", text: "Here: ![A](generated-image://placed)" }
  const placed: ContentChunk = { type: "generated_image", uri: "generated-image://placed" }
  const left: ContentChunk = { type: "generated_image", uri: "generated-image://left" }
  // Without an address no text can place it, so it keeps its position among the regular chunks.
  const plain: ContentChunk = { type: "generated_image" }
  const chunks = [placed, left, plain, text]
  const resolve = (shouldAppendFallbacks: boolean) =>
    resolveSpecialUriContentChunks({ chunks, shouldAppendFallbacks })
  // While the answer grows, both addressed pictures are held back, even the one that no text
  // places.
  expect(resolve(false)).toEqual([plain, text])
  expect(resolve(true)).toEqual([plain, text, left])
})
