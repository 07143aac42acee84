/*
 * Lays out what earlier versions kept, lets takeOverFormer bring it over, and looks for it in its
 * new place. One table drives the first test: its rows are grouped by database, written there, and
 * read back through openAnew, next to one handoff from localStorage. The second test sets a
 * database without a store beside a readable one, to show that the first does not hold up the
 * second.
 */
import { expect, it } from "vitest"
import { endOf, openDatabase } from "../../base/stored/index.ts"
import { aSession } from "../account/examples/aSession.ts"
import { openAnew } from "./examples/openAnew.ts"
import { takeOverFormer } from "./takeOverFormer.ts"

/**
 * Person, organization and workspace, in the order in which takeOverFormer splits them. They have
 * to agree with aSession(), since the entries are looked for under that session.
 */
const account = "nora tidewater studio"
const asDraft = (serializedMessage: string, serializedFiles = "[]") => ({
  serializedMessage,
  serializedFiles,
  updatedAt: 1
})
const draft = asDraft("[]")
const form = { entered: "Half" }
/**
 * The form lies as JSON in the message, so the takeover has to parse it to give back the same
 * object.
 */
const inDraft = asDraft(JSON.stringify(form))
const request = { requestId: "r", mode: "append" }

interface Former {
  /** Of the database that had one store. */
  readonly from: string
  readonly key: readonly (string | number)[]
  readonly value: unknown
  readonly to: readonly [collection: string, name: string]
  /** Where it is not the same. */
  readonly now?: unknown
}

/** Most kinds lay among the drafts, under a name of their own. */
const ofDrafts = (name: string, to: Former["to"], value: unknown, now: unknown): Former => ({
  from: "chat-drafts",
  key: [account, name, "gone"],
  value,
  to,
  now
})

/**
 * A beginning that only tells the kind is cut off: "code goal session" becomes "session". "new
 * task" and "code connecting github" keep their whole name. "code new home" has none of the
 * special beginnings, so it stays an ordinary draft.
 */
const former: readonly Former[] = [
  ofDrafts("a chat", ["drafts", "a chat"], draft, draft),
  ofDrafts("code new home", ["drafts", "code new home"], draft, draft),
  // The oldest versions knew only the person.
  { from: "chat-drafts", key: ["nora", "old", "gone"], value: draft, to: ["drafts", "old"] },
  ofDrafts(
    "aside r",
    ["unsent", "r"],
    asDraft(JSON.stringify({ ...request, draftKey: "k" }), '[{"name":"plan"}]'),
    { place: "aside", request, draftKey: "k", files: [{ name: "plan" }] }
  ),
  ofDrafts(
    "code connecting github",
    ["connecting", "code connecting github"],
    asDraft("pending"),
    "pending"
  ),
  ofDrafts("new task", ["tasks", "new task"], inDraft, form),
  ofDrafts("code unsent session message", ["unsent in coding", "session message"], inDraft, form),
  ofDrafts("code starting home", ["session starts", "home"], inDraft, form),
  ofDrafts("code goal session", ["goals", "session"], inDraft, form),
  ofDrafts("code loop session", ["loops", "session"], inDraft, form),
  ofDrafts("code instructions shop", ["instructions", "shop"], inDraft, form),
  ofDrafts("code dialog project shop", ["project changes", "shop"], inDraft, form),
  ofDrafts("code dialog new-project", ["new projects", "new-project"], inDraft, form),
  {
    from: "chat-drafts",
    key: [`${account} questions`, "callback", "gone"],
    value: inDraft,
    to: ["answers", "callback"],
    now: inDraft.serializedMessage
  },
  {
    from: "skill-drafts",
    key: ["nora,tidewater,studio", "create:1"],
    value: form,
    to: ["skills", "create:1"]
  },
  { from: "file-drafts", key: ["nora,tidewater", "a.md"], value: form, to: ["files", "a.md"] },
  { from: "unsaved-agents", key: ["tidewater nora", "a"], value: form, to: ["agents", "a"] },
  {
    from: "unsaved-knowledge",
    key: ["tidewater nora", "/a"],
    value: form,
    to: ["knowledge", "/a"]
  },
  {
    from: "unsaved-canvases",
    key: ["tidewater nora", "chat", "report", 1, "gone"],
    value: form,
    to: ["documents", '["chat","report",1]']
  }
]

/**
 * The databases whose store is not called "drafts". These names must agree with those in
 * formerDatabases, or the takeover asks for a store that is not there and skips the database.
 */
const storeNames: Readonly<Record<string, string>> = {
  "unsaved-agents": "changes",
  "unsaved-knowledge": "texts",
  "unsaved-canvases": "texts"
}

async function writeFormer(name: string, entries: readonly Former[]): Promise<void> {
  const storeName = storeNames[name] ?? "drafts"
  const database = await openDatabase(name, (created) => created.createObjectStore(storeName))
  const transaction = database.transaction(storeName, "readwrite")
  for (const { key, value } of entries) transaction.objectStore(storeName).put(value, [...key])
  await endOf(transaction)
  // A connection left open could hold up the deletion that the first test waits for.
  database.close()
}

it("finds all that earlier versions kept, and leaves nothing of it elsewhere", async () => {
  // Other tests' pages may have taken over before.
  await openAnew("drafts", aSession()).whenLoaded()
  // The organization and the person follow this name in the key. The name itself keeps its
  // "code-handoff" and is looked up whole.
  const handoff = "code-handoff h"
  localStorage.setItem(`${handoff} tidewater nora`, "{}")
  for (const [name, entries] of Map.groupBy(former, ({ from }) => from)) {
    await writeFormer(name, entries)
  }
  // The callback creates nothing: the "entries" store must already be there, which is why a page's
  // entries are loaded first.
  const database = await openDatabase("kept", () => {})
  await takeOverFormer(database, "taken over in a test")
  database.close()
  const { user, organization, workspace } = aSession()
  // Some former databases knew no workspace, and their entries come to lie under an empty one. So
  // find looks in both places and takes the first value there is.
  const ofOrganization = { user, organization, workspace: { ...workspace, id: "" } }
  const find = async ([collection, name]: Former["to"]) => {
    const places = [aSession(), ofOrganization].map((place) => openAnew(collection, place))
    await Promise.all(places.map((entries) => entries.whenLoaded()))
    return places.map((entries) => entries.read(name)).find((value) => value !== undefined)
  }
  // Rows without `now` expect their value unchanged. Comparing it together with `to` makes a
  // failure show which row it was.
  for (const { to, value, now = value } of former) expect([to, await find(to)]).toEqual([to, now])
  expect(await find(["handoffs", handoff])).toBe("{}")
  expect(Object.keys(localStorage).filter((name) => name.startsWith(handoff))).toEqual([])
  const names = new Set(former.map(({ from }) => from))
  // takeOverFormer asks for the deletions but does not wait for them, so the databases may still
  // be listed for a moment.
  await expect
    .poll(async () => (await indexedDB.databases()).filter(({ name = "" }) => names.has(name)))
    .toEqual([])
})

const listNames = async () => (await indexedDB.databases()).map(({ name }) => name)

it("goes on without a former database that can't be read", async () => {
  await openAnew("drafts", aSession()).whenLoaded()
  // Created without any store, so that reading "drafts" from it throws.
  const damaged = await openDatabase("skill-drafts", () => {})
  damaged.close()
  const readable = former.find(({ from }) => from === "file-drafts")!
  await writeFormer(readable.from, [readable])

  const database = await openDatabase("kept", () => {})
  await takeOverFormer(database, "taken over without one")
  database.close()
  // Waiting for this one first gives the next check its meaning: deletions are asked for in the
  // order of formerDatabases, where "skill-drafts" comes earlier.
  await expect.poll(listNames).not.toContain("file-drafts")
  expect(await listNames()).toContain("skill-drafts")
  indexedDB.deleteDatabase("skill-drafts")
})
