import { expect, it } from "vitest"
import { getLegacyWwwTrustKey, shouldOpenLinkWithoutConfirmation } from "./externalLinkTrust.ts"
import {
  addTrustedExternalLinkTarget,
  readTrustedExternalLinkOriginsFromMap
} from "./trustedOrigins.ts"

const currentOrigin = "https://page.test"
const trusted = { "https://a.test": true, "https://www.b.test": true, "https://c.test": 1 }

it.each([
  { url: "/chat/1", opens: true },
  { url: "//a.evil.test/x", opens: false },
  { url: "https://page.test/x", opens: false },
  { url: "https://page.test/x", currentOrigin, opens: true },
  { url: "https://www.a.test/x", opens: true },
  { url: "https://b.test/x", opens: true },
  { url: "http://a.test/x", opens: false },
  { url: "https://a.test:444/x", opens: false },
  { url: "https://a.test@evil.test/", opens: false },
  { url: "https://c.test/", opens: false },
  { url: "mailto:a@b.test", currentOrigin: "about:blank", opens: false },
  { url: "javascript:alert(1)", currentOrigin, opens: false }
])("opens $url on $currentOrigin without a question: $opens", ({ url, opens, currentOrigin }) => {
  // Here currentOrigin is that of the row, not the constant above, so a row without one runs with
  // no page origin.
  expect(shouldOpenLinkWithoutConfirmation(url, trusted, { currentOrigin })).toBe(opens)
  expect(shouldOpenLinkWithoutConfirmation("https://a.test/", [true])).toBe(false)
})

it.each([
  ["https://a.test", "https://www.a.test"],
  ["https://[::1]:80", null],
  ["https://github.io", null],
  ["a.test", null]
])("%s was once %s", (key, legacyKey) => {
  expect(getLegacyWwwTrustKey(key)).toBe(legacyKey)
})

it("remembers the newest websites, each once", () => {
  let map = {}
  // One more than the map holds, so site-0, the oldest, falls out.
  for (let index = 0; index < 201; index += 1) {
    map = addTrustedExternalLinkTarget(map, `https://site-${index}.test/page`)
  }
  expect(addTrustedExternalLinkTarget(map, "https://WWW.site-7.test")).toBe(map)
  expect(addTrustedExternalLinkTarget(map, "mailto:a@b.test")).toBe(map)
  const origins = readTrustedExternalLinkOriginsFromMap(map)
  expect([origins.length, origins[0], origins.at(-1)]).toEqual([
    200,
    "https://site-1.test",
    "https://site-200.test"
  ])
  // Both spellings of a.test become one origin, and the text "true" is not true.
  const stored = { "https://www.a.test": true, "https://a.test": true, "https://b.test": "true" }
  expect(readTrustedExternalLinkOriginsFromMap(stored)).toEqual(["https://a.test"])
})
