/*
 * Runs the messenger's consent, start and shutdown against a fake `window.Intercom` that only
 * records its commands, and checks the cookie domains and token expiry by themselves. The
 * messenger's state lives in its module and the consent in a real cookie, so both outlast a single
 * test. Shutting down after each test resets the first but leaves the cookie.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { cookieDomains, readConsentCookies } from "./consentCookie.ts"
import { setIntercomUser, showIntercom, shutdownIntercom, writeStoredConsent } from "./intercom.ts"
import { readJwtExpiry } from "./readJwtExpiry.ts"

/**
 * Builds the three parts of a token with an unpadded base64url payload. A string goes in as it is,
 * so that a test can also pass broken JSON.
 */
const token = (payload: unknown): string => {
  const text = typeof payload === "string" ? payload : JSON.stringify(payload)
  return `head.${btoa(text).replaceAll("+", "-").replaceAll("/", "_").replaceAll("=", "")}.sign`
}
const inAnHour = Math.floor(Date.now() / 1000) + 3600

let told: string[] = []
beforeEach(() => {
  told = []
  window.Intercom = (command) => void told.push(command)
  setIntercomUser("nora")
})
// The shutdown comes first because it calls `window.Intercom`, which the next line removes.
afterEach(() => {
  shutdownIntercom()
  delete window.Intercom
  delete window.intercomSettings
  vi.unstubAllGlobals()
})

it("starts at the first question, only for who has agreed, and ends with the session", () => {
  window.intercomSettings = { intercom_user_jwt: token({ exp: inAnHour }) }
  expect(showIntercom()).toBe("unavailable")
  writeStoredConsent("nora")
  expect([showIntercom(), showIntercom()]).toEqual(["shown", "shown"])
  expect(told).toEqual(["boot", "show", "show"])
  setIntercomUser("idris")
  // Nora's cookie does not count for idris, and this refusal already stops the booted messenger.
  // The later shutdown therefore sends no second command and only clears the storage.
  expect(showIntercom()).toBe("unavailable")
  localStorage.setItem("intercom.conversation", "1")
  shutdownIntercom()
  expect(told.at(-1)).toBe("shutdown")
  expect(localStorage.getItem("intercom.conversation")).toBeNull()
})

it("does not start with an old token, nor without the messenger", () => {
  writeStoredConsent("nora")
  // One second after 1970 is long past, so the start is refused before any "boot" is sent.
  window.intercomSettings = { intercom_user_jwt: token({ exp: 1 }) }
  expect(showIntercom()).toBe("needs_reload")
  expect(told).toEqual([])
  delete window.Intercom
  expect(showIntercom()).toBe("unavailable")
})

it("keeps one consent: that of the last who gave it", () => {
  // Encoding turns the semicolon into %3B, so the rest of this id cannot become a cookie
  // attribute.
  writeStoredConsent("nora; path=/x")
  writeStoredConsent("idris")
  expect(readConsentCookies()).toEqual(["idris"])
})

it.each([
  { hostname: "chat.oska.co.uk", domains: ["co.uk", "oska.co.uk", "chat.oska.co.uk"] },
  { hostname: "localhost", domains: [] },
  { hostname: "127.0.0.1", domains: [] }
])("tries the domains of $hostname, broadest first", ({ hostname, domains }) => {
  expect(cookieDomains(hostname)).toEqual(domains)
})

// In the first row the name's bytes encode to slashes, which the token carries as underscores, so
// reading it needs the translation back.
it.each<{ jwt: unknown; expiry: number | null }>([
  { jwt: token({ exp: 12, name: "ÿþ?>" }), expiry: 12 },
  { jwt: token({ exp: "12" }), expiry: null },
  { jwt: token({}), expiry: null },
  { jwt: token("null"), expiry: null },
  { jwt: token("no JSON"), expiry: null },
  { jwt: "one", expiry: null },
  { jwt: 5, expiry: null }
])("reads $expiry as the end of $jwt", ({ jwt, expiry }) => {
  expect(readJwtExpiry(jwt)).toBe(expiry)
})
