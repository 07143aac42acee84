/*
 * Checks how LocalSyncedStores loads its values, delays its writes and replaces everything at
 * once, with a fake in place of the settings file. Timers are faked, so the 200 ms write delay
 * passes only when a test runs them.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { fakeFile } from "./fixtures/fakeFile.ts"
import { LocalSyncedStores } from "./LocalSyncedStores.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const colour = defineLocalSyncedStore({
  key: "colour",
  scopeKey: (project: string) => project,
  defaultValue: "none",
  isValue: (stored) => typeof stored === "string"
})

it("writes what changed soon after, and no store that has become empty", () => {
  const file = fakeFile({ size: { app: 3 } })
  const stores = new LocalSyncedStores(file)
  const [a, b] = ["a", "b"].map((project) => stores.getLocalSyncedStore(colour, project))
  a?.setItem("green")
  b?.setItem("blue")
  expect(file.read()).toEqual({ size: { app: 3 } })
  vi.runAllTimers()
  expect(file.read()).toEqual({ size: { app: 3 }, colour: { a: "green", b: "blue" } })
  expect(new LocalSyncedStores(file).getLocalSyncedStore(colour, "a").getItem()).toBe("green")
  a?.removeItem()
  b?.removeItem()
  vi.runAllTimers()
  // Both scopes of colour are gone, and a store without scopes is left out of what is written.
  expect(file.read()).toEqual({ size: { app: 3 } })
})

// The last two get past the outer check: a store that is no record is skipped on loading, while
// the 1 is loaded but refused by isValue.
it.each([undefined, null, "text", [], { colour: "green" }, { colour: { a: 1 } }])(
  "starts with the file %j",
  (values) => {
    const stores = new LocalSyncedStores(fakeFile(values))
    expect(stores.getLocalSyncedStore(colour, "a").getItem()).toBe("none")
  }
)

it("takes no value that the file could not hold", () => {
  const stores = new LocalSyncedStores(fakeFile())
  // JSON has no bigint, so the copy throws before the store, its followers or the write timer are
  // touched.
  expect(() => stores.change({ key: "colour", scope: "a", value: 1n })).toThrow(TypeError)
  expect(stores.snapshots()).toEqual([])
})

it("replaces all values, and tells only what is different then", () => {
  const values = { colour: { a: "green", b: "blue" }, size: { app: 3 } }
  const file = fakeFile(values)
  const stores = new LocalSyncedStores(file)
  const told: unknown[] = []
  stores.follow(({ key, scopes }) => told.push({ [key]: scopes }))
  expect(stores.replaceLocalSyncedStoreValues(values)).toBe(true)
  expect(told).toEqual([])
  const next = { colour: { a: "green", c: "red" } }
  expect(stores.replaceLocalSyncedStoreValues(next)).toBe(true)
  expect(file.read()).toEqual(next)
  // Followers hear one change per scope: colour without b, then colour with c, then the emptied
  // size. The first is an intermediate state, so only the last two are compared.
  expect(told.slice(-2)).toEqual([next, { size: {} }])
})

it("keeps all values when the disk does not take the new ones", () => {
  const file = fakeFile({ colour: { a: "green" } })
  const stores = new LocalSyncedStores(file)
  const store = stores.getLocalSyncedStore(colour, "a")
  store.setItem("blue")
  file.isDiskFull = true
  // After the refusal the current values are handed to the file again, or its own retry would
  // store the empty ones.
  expect(stores.replaceLocalSyncedStoreValues({})).toBe(false)
  expect(store.getItem()).toBe("blue")
  file.isDiskFull = false
  vi.runAllTimers()
  expect(file.read()).toEqual({ colour: { a: "blue" } })
})
