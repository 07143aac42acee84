/*
 * Pins the fallback order for a missing locale, a plain one, an underscored one and an invalid
 * tag.
 */
import { expect, it } from "vitest"
import { getLocaleCandidates } from "./getLocaleCandidates.ts"

// The invalid tag makes Intl.getCanonicalLocales throw, so it is kept as written and still cut at
// its first hyphen.
it.each([
  [undefined, ["en"]],
  ["en", ["en", "en", "en"]],
  ["pt_br", ["pt-BR", "pt", "en"]],
  ["no such-tag", ["no such-tag", "no such", "en"]]
])("tries for %s", (locale, candidates) => {
  expect(getLocaleCandidates(locale)).toEqual(candidates)
})
