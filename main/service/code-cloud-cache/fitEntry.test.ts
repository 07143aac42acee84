/*
 * Checks by a table of cases what remains of an answer once it is cut to the entry limit,
 * comparing parsed values rather than stored text.
 */
import { expect, it } from "vitest"
import { transformer } from "#shared/service/transformer.ts"
import { fitEntry, maxEntryBytes } from "./fitEntry.ts"

const input = { sessionId: "one" }
/** Takes a quarter of what an entry may have, and a little more. */
const long = "é".repeat(maxEntryBytes / 8)
/**
 * Fills the limit by itself, so its quotes and the input already put it over.
 */
const tooLong = "x".repeat(maxEntryBytes)

// Four `long` texts make 524288 characters but over 1048576 bytes, so the second case fails if
// characters are counted.
it.each([
  {
    when: "the whole page fits",
    data: { messages: ["new", "old"], nextCursor: "older" },
    stored: { messages: ["new", "old"], nextCursor: "older" }
  },
  {
    when: "the page is too long",
    data: { messages: ["new", long, long, long, long, "old"], nextCursor: "older", isLive: true },
    stored: { messages: ["new", long, long, long], nextCursor: null, isLive: true }
  },
  {
    when: "only the cursor is too much",
    data: { messages: ["new", "old"], nextCursor: tooLong },
    stored: { messages: ["new", "old"], nextCursor: null }
  },
  { when: "no message fits", data: { messages: [tooLong, "old"], nextCursor: null }, stored: null },
  { when: "a long answer has no messages", data: { diff: tooLong }, stored: { diff: tooLong } }
])("$when", ({ data, stored }) => {
  // A null result skips parsing and is compared as null.
  const text = fitEntry(input, data)
  expect(text && transformer.parse(text)).toEqual(stored)
})
