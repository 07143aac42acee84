import { expect, it } from "vitest"
import {
  preserveQueuedExternalQuoteSnapshot,
  snapshotExternalQuote
} from "./externalQuoteSnapshot.ts"
import { createPreviewText } from "./messagePreview.ts"

it.each([
  { text: "a\r\nb", preview: "a..." },
  { text: " a  b\n \t\n", preview: "a b" },
  { text: "\nb", preview: "..." }
])("previews $text as $preview", ({ text, preview }) => {
  expect(createPreviewText(text)).toBe(preview)
})

const quote = { content: "marked" }
const snapshot = { content: "marked", context: null }

it.each([
  { payload: {}, given: quote, result: { externalQuoteSnapshot: snapshot } },
  { payload: { quote: "own" }, given: quote, result: null },
  { payload: { externalQuoteSnapshot: snapshot }, given: quote, result: null },
  { payload: {}, given: null, result: null }
])("queues $payload with $given", ({ payload, given, result }) => {
  expect(snapshotExternalQuote(payload, given)).toEqual({
    payload: result ?? payload,
    shouldConsumeExternalQuote: result !== null
  })
})

it.each([
  { next: {}, kept: snapshot },
  { next: { quote: "own" }, kept: undefined },
  { next: { externalQuoteSnapshot: undefined }, kept: undefined }
])("keeps the marked text for $next: $kept", ({ next, kept }) => {
  const previousPayload = { externalQuoteSnapshot: snapshot }
  const payload = preserveQueuedExternalQuoteSnapshot({ nextPayload: next, previousPayload })
  expect((payload as typeof previousPayload).externalQuoteSnapshot).toEqual(kept)
})
