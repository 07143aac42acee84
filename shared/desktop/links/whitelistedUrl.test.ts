/*
 * Checks which addresses getWhitelistedUrlType lets through, and as which type, when example.com
 * is the one additional domain.
 */
import { expect, it } from "vitest"
import { getWhitelistedUrlType } from "./whitelistedUrl.ts"

// URL parsing drops tabs and outer spaces and reads a backslash as a slash, so
// "/\t/evil.test/a.png" names another server.
it.each([
  ["/a.png", "quorvel_ai_domain"],
  ["a/b:c.png?d=//e", "quorvel_ai_domain"],
  ["https://files.oska-cloud.localhost/a.png", "quorvel_ai_domain"],
  ["https://a.example.com/b.png", "other"],
  ["https://notexample.com/b.png", undefined],
  ["https://example.com.evil.test/b.png", undefined],
  ["//evil.test/a.png", undefined],
  ["/\\evil.test/a.png", undefined],
  ["/\t/evil.test/a.png", undefined],
  [" \\\\evil.test/a.png", undefined],
  ["javascript://oska.localhost/%0aalert(1)", undefined],
  ["https://oska.localhost@evil.test/", undefined]
])("%j is %s", (url, type) => {
  expect(getWhitelistedUrlType(url, ["example.com"])).toBe(type)
})
