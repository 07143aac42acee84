import { expect, it } from "vitest"
import { parseSetCookie } from "./parseSetCookie.ts"

it.each([
  { domain: "example.com", gets: ".example.com" },
  { domain: ".App.Example.com", gets: ".app.example.com" },
  { domain: "", gets: undefined },
  { domain: "deeper.app.example.com", gets: null },
  { domain: "ample.com", gets: null },
  { domain: "other.test", gets: null }
])("lets an answer of app.example.com set a cookie for $domain: $gets", ({ domain, gets }) => {
  const cookie = parseSetCookie(`a=1; Domain=${domain}`, "https://app.example.com/")
  expect(cookie && cookie.domain).toBe(gets)
})
