/*
 * Prepares temporary folders that hold files like those of a used profile, then looks at what is
 * left on the disk. There is no lock in them, so no test waits for another browser.
 */
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it } from "vitest"
import { prepareProfile } from "./prepareProfile.ts"

let folder: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "profile-"))
})
afterEach(() => rmSync(folder, { recursive: true }))

it("makes the browser of an older profile forget what people have typed and seen, once", async () => {
  const inProfile = (name: string) => join(folder, "Default", name)
  mkdirSync(join(folder, "Default"))
  // Without settings for autofill and history this counts as an older profile. The width shows
  // that other settings outlive the change.
  writeFileSync(inProfile("Preferences"), JSON.stringify({ browser: { width: 9 } }))
  writeFileSync(inProfile("Web Data"), "nora@tidewater.example")
  writeFileSync(inProfile("History"), "Letters to the council")
  await prepareProfile(folder, "oska.localhost")
  expect(["Web Data", "History"].filter((name) => existsSync(inProfile(name)))).toEqual([])
  expect(JSON.parse(readFileSync(inProfile("Preferences"), "utf8"))).toMatchObject({
    browser: { width: 9 },
    autofill: { profile_enabled: false },
    history: { saving_disabled: true },
    // Or a full disk would cost people all that they have begun.
    profile: {
      content_settings: {
        exceptions: { durable_storage: { "https://[*.]oska.localhost:443,*": { setting: 1 } } }
      }
    }
  })
  // The settings are in place since the first run, so the second one must leave this file alone.
  writeFileSync(inProfile("Web Data"), "search engines")
  await prepareProfile(folder, "oska.localhost")
  expect(existsSync(inProfile("Web Data"))).toBe(true)
})

it("leaves no addresses of the last run", async () => {
  const tabs = join(folder, "Default", "Sessions")
  mkdirSync(tabs, { recursive: true })
  writeFileSync(join(tabs, "Session_1"), "/chat?draft=Dear+council")
  writeFileSync(join(folder, "Default", "Favicons"), "/chat?draft=Dear+council")
  await prepareProfile(folder, "oska.localhost")
  // The folder had no preferences, so they are written anew, while a folder and a file with
  // addresses are both removed.
  expect(readdirSync(join(folder, "Default"))).toEqual(["Preferences"])
})
