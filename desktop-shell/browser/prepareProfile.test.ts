import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, expect, it } from "vitest"
import { prepareProfile } from "./prepareProfile.ts"

const folder = mkdtempSync(join(tmpdir(), "profile-"))
afterEach(() => rmSync(folder, { recursive: true }))

it("makes the browser of an older profile forget what people have typed and seen, once", async () => {
  const inProfile = (name: string) => join(folder, "Default", name)
  mkdirSync(join(folder, "Default"))
  writeFileSync(inProfile("Preferences"), JSON.stringify({ browser: { width: 9 } }))
  writeFileSync(inProfile("Web Data"), "nora@tidewater.example")
  writeFileSync(inProfile("History"), "Letters to the council")
  await prepareProfile(folder)
  expect(["Web Data", "History"].filter((name) => existsSync(inProfile(name)))).toEqual([])
  expect(JSON.parse(readFileSync(inProfile("Preferences"), "utf8"))).toMatchObject({
    browser: { width: 9 },
    autofill: { profile_enabled: false },
    history: { saving_disabled: true }
  })
  writeFileSync(inProfile("Web Data"), "search engines")
  await prepareProfile(folder)
  expect(existsSync(inProfile("Web Data"))).toBe(true)
})
