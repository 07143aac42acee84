/*
 * Checks what one `KeptEntries` leaves for the next. A test writes through one collection, waits
 * for `settled`, and opens a second one, whose empty map can be filled only from the disk; `keep`
 * and `readStored` go round the class and touch the database directly. The tests share one
 * database, and nothing here empties it between them. So each uses persons of its own, and a new
 * test needs a new name.
 */
import { expect, it, vi } from "vitest"
import { z } from "zod"
import { endOf, openDatabase, resultOf } from "../../base/stored/index.ts"
import type { EntryKey } from "./KeptDisk.ts"
import { KeptEntries, type KeptKind } from "./KeptEntries.ts"

const drafts: KeptKind<string> = { name: "drafts", schema: z.string(), limit: 3 }
const unsent: KeptKind<string> = { name: "unsent", schema: z.string(), limit: null }

const openings = vi.spyOn(indexedDB, "open")

/** A page that begins anew: it knows only what is on the disk. */
async function open<Entry>(kind: KeptKind<Entry>, person: string): Promise<KeptEntries<Entry>> {
  const entries = new KeptEntries(kind, [person, "harbour", "crew"])
  await entries.whenLoaded()
  return entries
}

/** What another window, or an older version, has written. */
async function keep(key: EntryKey, value: unknown, changedAt: number): Promise<void> {
  const database = await openDatabase("kept", () => {})
  const transaction = database.transaction("entries", "readwrite")
  transaction.objectStore("entries").put({ value, changedAt, fileIds: [] }, key)
  await endOf(transaction)
  database.close()
}

async function readStored(storeName: "entries" | "files"): Promise<unknown[]> {
  const database = await openDatabase("kept", () => {})
  // This is the whole store, whoever the records belong to. The exact counts of files below hold
  // only while no other test leaves a file behind.
  const stored = await resultOf(database.transaction(storeName).objectStore(storeName).getAll())
  database.close()
  return stored
}

it("finds again what was written, the last change at the end, and nobody else's", async () => {
  const page = await open(drafts, "ann")
  page.write("a", "Half")
  page.write("b", "Other")
  page.write("a", "Half a thought")
  page.write("c", "Sent")
  page.forget("c")
  await page.settled()
  // The order comes from `changedAt`, which `#change` raises by at least one each time, so even
  // writes within one millisecond keep their order.
  expect((await open(drafts, "ann")).find()).toEqual([
    ["b", "Other"],
    ["a", "Half a thought"]
  ])
  expect((await open(drafts, "ben")).find()).toEqual([])
  expect((await open(unsent, "ann")).find()).toEqual([])
})

it("keeps what is changed before the others are read", async () => {
  const first = await open(drafts, "cleo")
  for (const name of ["a", "b", "c"]) first.write(name, "old")
  await first.settled()
  const early = new KeptEntries(drafts, ["cleo", "harbour", "crew"])
  // The load is still running here, so both names land in `#changedEarly`. `#takeIn` then passes
  // over the stored "a", drops the stored "b", takes in "c", and puts the early "a" behind it.
  early.write("a", "new")
  early.forget("b")
  await early.whenLoaded()
  const now = [
    ["c", "old"],
    ["a", "new"]
  ]
  expect(early.find()).toEqual(now)
  await early.settled()
  expect((await open(drafts, "cleo")).find()).toEqual(now)
})

it("lets the oldest drafts go, and nothing that was sent", async () => {
  const names = ["a", "b", "c", "d", "e"]
  for (const kind of [drafts, unsent]) {
    const page = await open(kind, "dora")
    // With a limit of 3, the fourth write pushes out "a" and the fifth "b".
    for (const name of names) page.write(name, name)
    await page.settled()
  }
  const left = [await open(drafts, "dora"), await open(unsent, "dora")]
  expect(left.map((entries) => entries.find().map(([name]) => name))).toEqual([
    ["c", "d", "e"],
    names
  ])
})

const firstWordOf = (name: string): string => name.split(" ")[0]!

it("counts each kind for itself", async () => {
  const page = await open({ ...drafts, limit: 1, kindOf: firstWordOf }, "emil")
  // "new b" pushes out "new a", and "new c" pushes out "new b". "old a" is alone in its group, so
  // it stays although it is older than both.
  for (const name of ["new a", "old a", "new b", "new c"]) page.write(name, "")
  expect(page.find().map(([name]) => name)).toEqual(["old a", "new c"])
})

it("writes a file once, gives it back, and takes it from the disk with its entry", async () => {
  const schema = z.object({ words: z.string(), files: z.array(z.instanceof(Blob)) })
  const messages = { name: "messages", schema, limit: null }
  const files = [new File(["plan"], "plan.txt")]
  const page = await open(messages, "eve")
  page.write("m", { words: "See", files })
  await page.settled()
  const [before] = await readStored("files")
  // It has to be the same `File` object: `takeFilesOut` knows a file by identity, and an equal
  // copy would get a new id.
  page.write("m", { words: "See this", files })
  await page.settled()
  expect(await readStored("files")).toHaveLength(1)

  const later = await open(messages, "eve")
  const message = later.read("m")!
  expect([message.words, await message.files[0]!.text()]).toEqual(["See this", "plan"])
  expect(message.files[0]).toMatchObject({ name: "plan.txt" })
  // This file came from the disk, and its id came with it in the entry's `files`, so the write
  // must not store it a second time.
  later.write("m", { ...message, words: "See this!" })
  await later.settled()
  expect(await readStored("files")).toEqual([before])
  later.forget("m")
  await later.settled()
  expect(await readStored("files")).toEqual([])
  // Whoever still holds it can go on.
  expect(await message.files[0]!.text()).toBe("plan")
})

it("writes what it can, whatever else can't be written", async () => {
  const page = await open<unknown>({ ...drafts, schema: z.unknown() }, "fay")
  // IndexedDB can't clone a function, so storing this entry fails, and the next one has to get
  // through all the same.
  page.write("broken", () => {})
  page.write("whole", "Words")
  await page.settled()
  expect((await open(drafts, "fay")).find()).toEqual([["whole", "Words"]])
})

it("writes on when the browser has closed the database, as it does after a write that failed", async () => {
  const page = await open(drafts, "gil")
  // The spy has collected every request to open a database so far. Closing one that is closed
  // already does nothing.
  for (const { value } of openings.mock.results) (value as IDBOpenDBRequest).result.close()
  page.write("a", "Half a thought")
  await page.settled()
  expect((await open(drafts, "gil")).find()).toEqual([["a", "Half a thought"]])
})

it("leaves the words of another window alone until that is gone, and then has both", async () => {
  const { promise: isClosed, resolve: close } = Promise.withResolvers<void>()
  // While this lock is held, the window "other" counts as open, and `#load` filters out its entry.
  const closed = navigator.locks.request("window other", () => isClosed)
  await keep(["gus", "harbour", "crew", "drafts", "chat", "other"], "Theirs", 2)
  const page = await open(drafts, "gus")
  expect(page.read("chat")).toBeUndefined()
  page.write("chat", "Ours")
  await page.settled()
  close()
  await closed
  // Both entries for "chat" are found now. "Theirs", changed at 2, is taken in first, and "Ours"
  // replaces it, since an entry of a window that is gone gives way to a later one. Forgetting
  // "Ours" removes only the record under this window's key, so the next load finds "Theirs".
  const later = await open(drafts, "gus")
  expect(later.read("chat")).toBe("Ours")
  later.forget("chat")
  await later.settled()
  expect((await open(drafts, "gus")).read("chat")).toBe("Theirs")
})

it("goes on with what a window that is gone has left, and takes it from nobody else", async () => {
  const left: EntryKey = ["hana", "harbour", "crew", "drafts", "chat", "gone"]
  await keep(left, "Left", 1)
  const page = await open(drafts, "hana")
  // Its window was only loading anew.
  await keep(left, "Left behind", 2)
  // Reading claims the entry with the value that was loaded. The newer record under the old key
  // has to outlast that claim.
  expect(page.read("chat")).toBe("Left")
  await page.settled()
  expect(await readStored("entries")).toContainEqual(
    expect.objectContaining({ value: "Left behind" })
  )
})

it("gives what older versions kept for the person to the organization that reads it first", async () => {
  await keep(["ida", "", "", "drafts", "new", ""], "Old", 1)
  await keep(["ida", "", "", "drafts", "other", ""], "Other", 2)
  const page = await open(drafts, "ida")
  expect(page.read("new")).toBe("Old")
  await page.settled()
  // Only "new" was read, and reading is what claims an entry. "other" was loaded in the first
  // organization too, but stayed where it lay, so this one still finds it.
  const elsewhere = new KeptEntries(drafts, ["ida", "lighthouse", "crew"])
  await elsewhere.whenLoaded()
  expect(elsewhere.find()).toEqual([["other", "Other"]])
})
