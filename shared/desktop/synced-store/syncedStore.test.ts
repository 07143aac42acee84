/*
 * Tries mirror, runtime and handles together, with each test in the role of the main process.
 * `openPage` joins a mirror to a runtime and collects the changes that the page sends; `connect`
 * and `receive` feed in snapshots made by `holding`, and the handles show what the page then sees.
 * Snapshots take effect at once, but the mirror handles the answer to a change asynchronously, so
 * tests wait after settling one.
 */
import { expect, it, vi } from "vitest"
import {
  createLocalSyncedStoreMirror,
  createLocalSyncedStoreRuntime,
  defineLocalSyncedStore,
  type LocalSyncedStoreChange,
  type LocalSyncedStoreWireSnapshot
} from "./index.ts"

const recentNotes = defineLocalSyncedStore({
  key: "recent-notes",
  scopeKey: (folder: string) => folder,
  defaultValue: [] as readonly string[],
  isValue: (stored): stored is readonly string[] => Array.isArray(stored)
})

/** A page's mirror, whose changes the test answers. */
function openPage() {
  // In the order sent, each with the `resolve` and `reject` of the promise that the mirror awaits.
  const changes: (LocalSyncedStoreChange & PromiseWithResolvers<LocalSyncedStoreWireSnapshot>)[] =
    []
  const onChangeFailed = vi.fn()
  const mirror = createLocalSyncedStoreMirror((change) => {
    const answer = Promise.withResolvers<LocalSyncedStoreWireSnapshot>()
    changes.push({ ...change, ...answer })
    return answer.promise
  }, onChangeFailed)
  const { getLocalSyncedStore } = createLocalSyncedStoreRuntime(() => mirror.storage)
  return { ...mirror, changes, onChangeFailed, getLocalSyncedStore }
}

/**
 * `notes` is unknown so that unusable values fit too. The mirror ignores a revision lower than the
 * one it holds, so later snapshots need a higher or equal number.
 */
const holding = (notes: unknown, revision = 1): LocalSyncedStoreWireSnapshot => ({
  key: "recent-notes",
  scopes: { work: notes, home: ["plants"] },
  revision
})

it("has one handle for each backend and scope", () => {
  const [page, otherPage] = [openPage(), openPage()]
  const store = page.getLocalSyncedStore(recentNotes, "work")
  expect(page.getLocalSyncedStore(recentNotes, "work")).toBe(store)
  expect(page.getLocalSyncedStore(recentNotes, "home")).not.toBe(store)
  expect(otherPage.getLocalSyncedStore(recentNotes, "work")).not.toBe(store)
  expect(() => page.getLocalSyncedStore(recentNotes, " ")).toThrow(
    "Local synced store scope keys must not be empty."
  )
})

it("gives the default until it knows better, and in place of what it cannot use", () => {
  const { getLocalSyncedStore, connect, receive } = openPage()
  const store = getLocalSyncedStore(recentNotes, "work")
  expect(store.getSnapshot()).toEqual({ value: [], isHydrated: false })
  connect([holding(["plan"])])
  expect(store.getSnapshot()).toEqual({ value: ["plan"], isHydrated: true })
  receive(holding("from an older version", 2))
  expect(store.getSnapshot()).toEqual({ value: [], isHydrated: true })
  // Plain objects inherit a `constructor`, yet a scope of that name that holds nothing must give
  // the default.
  expect(getLocalSyncedStore(recentNotes, "constructor").getItem()).toEqual([])
})

it("tells of changes of its own value only, and keeps its snapshot until then", () => {
  const { getLocalSyncedStore, connect, receive } = openPage()
  connect([holding(["plan"])])
  const store = getLocalSyncedStore(recentNotes, "work")
  const listener = vi.fn()
  const stop = store.subscribe(listener)
  const snapshot = store.getSnapshot()
  // A new array with equal content, while `home` disappears: neither may disturb the handle for
  // `work`.
  receive({ ...holding(["plan"], 2), scopes: { work: ["plan"] } })
  expect(store.getSnapshot()).toBe(snapshot)
  expect(listener).not.toHaveBeenCalled()
  receive(holding(["plan", "budget"], 3))
  expect(listener).toHaveBeenCalledOnce()
  stop()
  receive(holding([], 4))
  expect(listener).toHaveBeenCalledOnce()
})

it("shows the page's own changes at once, one upon the other, until main has answered", async () => {
  const { getLocalSyncedStore, connect, receive, changes } = openPage()
  connect([holding(["plan"])])
  const store = getLocalSyncedStore(recentNotes, "work")
  store.setItem((notes) => [...notes, "budget"])
  store.setItem((notes) => [...notes, "team"])
  // The second function already gets the first one's result, though nothing is answered: otherwise
  // "budget" would be lost.
  expect(changes.map(({ value }) => value)).toEqual([
    ["plan", "budget"],
    ["plan", "budget", "team"]
  ])
  // This answers the first change only. The second has taken its place as the unanswered one for
  // `work`, so "team" stays visible.
  changes[0]?.resolve(holding(["plan", "budget"], 2))
  await changes[0]?.promise
  expect(store.getItem()).toEqual(["plan", "budget", "team"])
  // Another window was faster, and its change came first.
  receive(holding(["other"], 4))
  // Revision 3 is below the 4 already received, so its content is dropped, but the answer still
  // ends the page's own change and uncovers "other".
  changes[1]?.resolve(holding(["plan", "budget", "team"], 3))
  await vi.waitFor(() => expect(store.getItem()).toEqual(["other"]))
})

it("builds upon a value that has not arrived yet", () => {
  const { getLocalSyncedStore, connect } = openPage()
  const store = getLocalSyncedStore(recentNotes, "work")
  // Nothing is sent yet: the function waits for `connect` and then runs on ["plan"], not on the
  // empty default.
  store.setItem((notes) => [...notes, "budget"])
  connect([holding(["plan"])])
  expect(store.getItem()).toEqual(["plan", "budget"])
})

it("takes a change back that main refuses", async () => {
  const { getLocalSyncedStore, connect, changes, onChangeFailed } = openPage()
  connect([holding(["plan"])])
  const store = getLocalSyncedStore(recentNotes, "work")
  store.removeItem()
  expect(store.getItem()).toEqual([])
  const error = new Error("refused")
  changes[0]?.reject(error)
  // The rejected change leaves the received snapshot untouched, so dropping the change brings
  // "plan" back.
  await vi.waitFor(() => expect(store.getItem()).toEqual(["plan"]))
  expect(onChangeFailed).toHaveBeenCalledWith(error)
})
