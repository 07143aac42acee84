/*
 * Checks the rules for dictation words on one list that touches each of them, with the usual
 * maximum and with a small one.
 */
import { expect, it } from "vitest"
import {
  MAX_DICTATION_VOCABULARY_ENTRY_LENGTH,
  normalizeDictationVocabulary
} from "./normalizeDictationVocabulary.ts"

it("keeps each word once, drops what is too long, and counts only what it keeps", () => {
  const long = "x".repeat(MAX_DICTATION_VOCABULARY_ENTRY_LENGTH + 1)
  const entries = [" Rotor ", "rotor", "", long, "ROTOR blade", "Hub"]
  expect(normalizeDictationVocabulary(entries)).toEqual(["Rotor", "ROTOR blade", "Hub"])
  // The blank and the overlong entry stand before "ROTOR blade" but take no place, so it is still
  // the second of two.
  expect(normalizeDictationVocabulary(entries, 2)).toEqual(["Rotor", "ROTOR blade"])
})
