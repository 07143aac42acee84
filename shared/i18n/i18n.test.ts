import { expect, it, vi } from "vitest"
import { createLoadTranslations } from "./createLoadTranslations.ts"
import { getLanguageCookieDomain } from "./languageCookie.ts"
import { getNormalizedLocale, isLocale } from "./locales.ts"
import type { Messages } from "./messages.ts"

// The host is compared with a dot before both names, so notoska.test does not count as lying
// inside oska.test.
it.each([
  { configured: "https://.Oska.TEST:8443/app", host: "chat.oska.test", domain: ".oska.test" },
  { configured: "oska.test", host: "OSKA.test", domain: ".oska.test" },
  { configured: "oska.test", host: "notoska.test", domain: undefined },
  { configured: "HTTPS://oska.test", host: "oska.test", domain: undefined },
  { configured: "", host: "oska.test", domain: undefined }
])("shares the language cookie of $host with $domain", ({ configured, host, domain }) => {
  expect(getLanguageCookieDomain(configured, host)).toBe(domain)
})

it("fills what a translation lacks with English, and loads it once", async () => {
  const english = { menu: { quit: "Quit", hide: "Hide" }, tray: "Tray" }
  const fr = vi.fn(async () => ({ menu: { quit: "Quitter" } }))
  const loadMessages = createLoadTranslations(async () => english, { fr })
  const french = { menu: { quit: "Quitter", hide: "Hide" }, tray: "Tray" }
  expect(await loadMessages("fr")).toEqual(french)
  expect(await loadMessages("fr")).toEqual(french)
  expect(fr).toHaveBeenCalledOnce()
  // No entry exists for "xx", so an empty tree is merged over English: an equal copy, whereas "en"
  // returns the very same object.
  expect(await loadMessages("xx")).toEqual(english)
  expect(await loadMessages("en")).toBe(english)
})

it("takes a compiled text as a whole", async () => {
  // Lists are not groups, so the shorter one replaces the longer; merged by index, "place" would
  // be left at the end.
  const english = { left: [["name"], " has left ", ["place"]] } as unknown as Messages
  const german = { left: [["name"], " ist weg"] } as unknown as Messages
  const loadMessages = createLoadTranslations(async () => english, { de: async () => german })
  expect(await loadMessages("de")).toEqual(german)
})

it("tries again after a translation did not load", async () => {
  // The first call fails before anything is stored, so the second reaches the working function
  // again.
  const fr = vi.fn(async () => ({ quit: "Quitter" })).mockRejectedValueOnce(new Error("offline"))
  const loadMessages = createLoadTranslations(async () => ({ quit: "Quit" }), { fr })
  await expect(loadMessages("fr")).rejects.toThrow("offline")
  expect(await loadMessages("fr")).toEqual({ quit: "Quitter" })
})

// "eng" matches no locale exactly and falls back to English, as "sv" and the empty tag do.
it.each([
  ["pt-BR", "pt-BR"],
  ["pt_PT.UTF-8", "pt-BR"],
  ["de-CH", "de"],
  ["FR", "fr"],
  ["eng-x", "en"],
  ["sv", "en"],
  ["", "en"]
])("shows %s people the app in %s", (tag, locale) => {
  expect(getNormalizedLocale(tag)).toBe(locale)
})

it("knows a locale only by its exact name", () => {
  expect(["pt-BR", "pt-br", "pt", "fr-FR", ""].filter(isLocale)).toEqual(["pt-BR"])
})
