/*
 * Pins down what the prompts rely on between sessions: which stored values count as a record, how
 * an identity is hashed, and that a registry refuses ids that are duplicate or unknown.
 */
import { expect, it } from "vitest"
import { createSidebarPromptsRegistry } from "./createSidebarPromptsRegistry.ts"
import { hashIdentity } from "./hashIdentity.ts"
import { parseRecord } from "./promptRecord.ts"

const status = { state: "dismissed", at: 5 }

// A nested `status` wins over fields beside it, so "both forms" reads as dismissed at 5. Whatever
// lacks a known state or a finite time counts as no record.
it.each([
  { when: "a record", stored: { status }, read: { status } },
  { when: "an older one", stored: { ...status, id: "a" }, read: { status } },
  {
    when: "both forms",
    stored: { status, state: "not_eligible", at: 9 },
    read: { status }
  },
  { when: "another state", stored: { status: { state: "seen", at: 5 } }, read: undefined },
  { when: "no time", stored: { status: { state: "dismissed" } }, read: undefined },
  { when: "an endless time", stored: { state: "dismissed", at: Infinity }, read: undefined },
  { when: "a time alone", stored: { at: 5 }, read: undefined },
  { when: "nothing", stored: null, read: undefined }
])("reads $when", ({ stored, read }) => {
  expect(parseRecord(stored)).toEqual(read)
})

// The hash is part of the key that records are stored under. Another result would lose them, and
// dismissed prompts would come back.
it("hashes an identity the same way as before", () => {
  expect(hashIdentity("")).toBe((3338908027751811).toString(36))
  expect(hashIdentity("a")).toBe((7929297801672961).toString(36))
})

it("refuses two prompts of one id, and one that nobody knows", () => {
  // `load` would fail if it were called, but a registry only keeps it.
  const prompt = { id: "a", isEligible: () => true, load: () => Promise.reject(new Error()) }
  expect(() => createSidebarPromptsRegistry("work", [prompt, prompt])).toThrow(
    'Sidebar prompts registry "work" contains duplicate IDs'
  )
  const registry = createSidebarPromptsRegistry("work", [prompt])
  expect(() => registry.getPrompt("b")).toThrow("Unknown sidebar prompt: b")
})
