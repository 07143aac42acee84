import { expect, it, vi } from "vitest"
import { getLanguageCookieDomain } from "./languageCookie.ts"
import { createLoadMessages } from "./loadMessages.ts"

it.each([
  { configured: "https://.Oska.TEST:8443/app", host: "chat.oska.test", domain: ".oska.test" },
  { configured: "oska.test", host: "OSKA.test", domain: ".oska.test" },
  { configured: "oska.test", host: "notoska.test", domain: undefined },
  { configured: "", host: "oska.test", domain: undefined }
])("shares the language cookie of $host with $domain", ({ configured, host, domain }) => {
  expect(getLanguageCookieDomain(configured, host)).toBe(domain)
})

it("fills what a translation lacks with English, and loads it once", async () => {
  const english = { menu: { quit: "Quit", hide: "Hide" }, tray: "Tray" }
  const fr = vi.fn(async () => ({ menu: { quit: "Quitter" } }))
  const loadMessages = createLoadMessages(english, { fr })
  const french = { menu: { quit: "Quitter", hide: "Hide" }, tray: "Tray" }
  expect(await loadMessages("fr")).toEqual(french)
  expect(await loadMessages("fr")).toEqual(french)
  expect(fr).toHaveBeenCalledOnce()
  expect(await loadMessages("xx")).toEqual(english)
  expect(await loadMessages("en")).toBe(english)
})
