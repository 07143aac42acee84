/*
 * Feeds hand-made page reports to SystemAppearance and compares the events and theme requests that
 * come out, then checks how environment variables become a locale. Arrays collect what the
 * listeners and the callback receive, so order and repetition count too.
 */
import { expect, it } from "vitest"
import type { SystemReport } from "../in-page/messages.ts"
import { localeFromEnvironment } from "./localeFromEnvironment.ts"
import { SystemAppearance } from "./SystemAppearance.ts"

function aReport(changes: Partial<SystemReport> = {}): SystemReport {
  return { type: "system", theme: "light", locale: "en-US", keyboardLayout: [], ...changes }
}

it("keeps a chosen theme until the system's is wanted again", () => {
  const shown: unknown[] = []
  const appearance = new SystemAppearance((theme) => shown.push(theme))
  const changes: string[] = []
  appearance.on("theme", (theme) => changes.push(theme))

  appearance.follow(aReport({ theme: "dark" }))
  appearance.setTheme("light")
  // A chosen theme makes this report's "dark" count for nothing; otherwise `changes` would end
  // with a second "dark".
  appearance.follow(aReport({ theme: "dark" }))
  expect([appearance.theme, changes, shown]).toEqual(["light", ["dark", "light"], ["light"]])

  appearance.setTheme("system")
  // Wanting "system" only hands null to the callback and leaves the theme light until this report
  // arrives.
  appearance.follow(aReport({ theme: "dark" }))
  expect([appearance.theme, shown]).toEqual(["dark", ["light", null]])
})

it("tells a new keyboard layout once", () => {
  const appearance = new SystemAppearance(() => {})
  const layouts: unknown[] = []
  appearance.on("keyboard-layout", (layout) => layouts.push([...layout]))
  const german = aReport({ keyboardLayout: [["KeyY", "z"]] })
  // The first report's empty layout equals the initial one, and the third repeats the second, so
  // one event remains.
  for (const report of [aReport(), german, german]) appearance.follow(report)
  expect(layouts).toEqual([german.keyboardLayout])
})

it.each([
  { env: { LANG: "de_CH.UTF-8" }, locale: "de-CH" },
  { env: { LANG: "de_CH.UTF-8", LC_ALL: "sr_RS@latin" }, locale: "sr-RS" },
  { env: { LANG: "de_CH.UTF-8", LC_ALL: "C.UTF-8" }, locale: null },
  { env: { LANG: "POSIX" }, locale: null },
  { env: {}, locale: null }
])("reads the language of $env as $locale", ({ env, locale }) => {
  // LC_ALL goes before LANG even where it names no language: C.UTF-8 gives null, not de-CH.
  expect(localeFromEnvironment(env)).toBe(locale)
})
