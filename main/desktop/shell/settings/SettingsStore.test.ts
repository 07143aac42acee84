/*
 * Checks SettingsStore against a real file in a temporary folder, with fake timers so that delayed
 * writes happen when a test says so. Values are read both through the store and straight from
 * disk, because the two may differ while a write is waiting or has failed.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync, mkdirSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { SettingsStore } from "../../../base/settings/index.ts"

let folder: string
let path: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "settings-"))
  path = join(folder, "settings.json")
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  rmSync(folder, { recursive: true })
})

const onDisk = (): unknown => JSON.parse(readFileSync(path, "utf8"))

it("keeps values for the next start", () => {
  const store = new SettingsStore(path)
  store.setSetting("a", { x: 1 })
  store.setSetting("b", 2)
  store.deleteSetting("b")
  // A second store on the same path stands for the next start, as it can know the value from the
  // file alone.
  expect(new SettingsStore(path).getSetting("a")).toEqual({ x: 1 })
  expect(onDisk()).toEqual({ a: { x: 1 } })
})

it.each([
  { damage: "half a file", text: '{"a": 1' },
  { damage: "no record", text: "[1]" }
])("starts without a damaged file and keeps it: $damage", ({ text }) => {
  writeFileSync(path, text)
  const store = new SettingsStore(path)
  expect(store.getSetting("a")).toBeUndefined()
  store.setSetting("a", 2)
  expect(onDisk()).toEqual({ a: 2 })
  const kept = readdirSync(folder).find((name) => name.includes("damaged"))
  expect(readFileSync(join(folder, kept!), "utf8")).toBe(text)
})

it("writes a changing value now and then, and its last state", () => {
  const store = new SettingsStore(path)
  // Calls come every 60 ms with a delay of 100 ms. If each call restarted the wait, nothing would
  // be written during the loop and there would be no file to read below.
  for (let x = 0; x < 10; x++) {
    store.setSettingDebounced("x", x, 100)
    vi.advanceTimersByTime(60)
  }
  expect((onDisk() as { x: number }).x).toBeGreaterThan(3)
  expect(store.getSetting("x")).toBe(9)
  vi.advanceTimersByTime(100)
  expect(onDisk()).toEqual({ x: 9 })
})

it("forgets a staged write when the value is back to the stored one", () => {
  const store = new SettingsStore(path)
  store.setSetting("x", 1)
  store.setSettingDebounced("x", 2, 100)
  store.setSettingDebounced("x", 1, 100)
  // With the file gone, a write that was still staged would show by creating it again.
  rmSync(path)
  vi.advanceTimersByTime(1000)
  expect(readdirSync(folder)).toEqual([])
})

it("keeps what a disk would not take, and writes it when it can", () => {
  const store = new SettingsStore(path)
  store.setSetting("a", 1)
  // A folder in the place of the `.new` file makes the next write fail; the old file must stay
  // whole and the store must still give the new value.
  mkdirSync(`${path}.new`)
  store.setSetting("a", 2)
  expect(onDisk()).toEqual({ a: 1 })
  expect(store.getSetting("a")).toBe(2)
  rmSync(`${path}.new`, { recursive: true })
  // No further call is made to the store: the passing of time alone has to bring the retry.
  vi.advanceTimersByTime(10_000)
  expect(onDisk()).toEqual({ a: 2 })
})
