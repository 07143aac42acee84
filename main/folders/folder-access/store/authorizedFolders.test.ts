/*
 * Checks the store of shared folders against a real file in a temporary directory, and the two
 * list helpers without any store. A test gets from aStore a function that opens a new store on the
 * same file, so opening twice plays a restart of the app. What one store has saved is then read
 * through the next one, or straight from the JSON where the store's own answer would not show the
 * difference.
 */
import { randomUUID } from "node:crypto"
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import type { SettingsFolder } from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import { ada, aFolder, bob, silent } from "../fixtures/aHome.ts"
import { addAuthorizedFolder, withAllowedFolder } from "./addAuthorizedFolder.ts"
import { AuthorizedFolders } from "./AuthorizedFolders.ts"

/** A data folder, opened as often as the app starts. */
function aStore(content?: unknown) {
  // Each call makes a directory of its own, so no test finds what another has stored, and it goes
  // once the test is over.
  const folder = mkdtempSync(join(tmpdir(), "authorized-folders-"))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const path = join(folder, "local-folders.json")
  // Without content there is no file at first, as on a first start. A string is written as it
  // stands, so "{ no JSON" arrives as broken text; JSON.stringify would turn it into a valid JSON
  // string.
  if (content !== undefined) {
    writeFileSync(path, typeof content === "string" ? content : JSON.stringify(content))
  }
  const open = () => new AuthorizedFolders({ folder, log: silent })
  // Parses the file anew at each call, so it shows what is on the disk and not what a store holds
  // in memory. It throws while nothing has been written.
  return { open, read: () => JSON.parse(readFileSync(path, "utf8")) }
}

const chat = { chatId: "chat" }
const draft = { draftKey: "draft" }
const work = aFolder("/home/ada/work")

it.each(["{ no JSON", [], { chats: 3, authorizedFolders: { chats: [] }, settingsFolders: "none" }])(
  "opens %j as if nothing were stored",
  (content) => {
    const store = aStore(content).open()
    expect(store.readAuthorizedFolders(chat, ada)).toEqual([])
    expect(store.readSettingsFolders(ada)).toEqual({ allowed: [], excluded: [] })
    // A file that can't be read must not block the store: saving works right after.
    store.saveAuthorizedFolders({ key: chat, owner: ada, folders: [work] })
    expect(store.readAuthorizedFolders(chat, ada)).toEqual([work])
  }
)

it("forgets drafts at a restart, and shows nobody the folders of others", () => {
  const { open } = aStore()
  const store = open()
  for (const key of [chat, draft]) {
    store.saveAuthorizedFolders({ key, owner: ada, folders: [work] })
    store.addApprovedProtectedFiles({ key, owner: ada, files: ["/a", "/b"] })
  }
  // The answer is the whole list: the earlier files keep their places, "/a" isn't repeated and
  // "/c" goes to the end.
  expect(store.addApprovedProtectedFiles({ key: chat, owner: ada, files: ["/c", "/a"] })).toEqual([
    "/a",
    "/b",
    "/c"
  ])
  expect(store.readAuthorizedFolders(chat, bob)).toEqual([])
  expect(store.readApprovedProtectedFiles(chat, bob)).toEqual([])

  // Chat and draft went through the same steps, so only the kind of key can explain what the
  // second store still knows.
  const next = open()
  expect(next.readAuthorizedFolders(chat, ada)).toEqual([work])
  expect(next.readApprovedProtectedFiles(chat, ada)).toEqual(["/a", "/b", "/c"])
  expect(next.readAuthorizedFolders(draft, ada)).toEqual([])
  expect(next.readApprovedProtectedFiles(draft, ada)).toEqual([])
})

it("keeps for each account what it has shared with the same chat", () => {
  const { open } = aStore()
  const store = open()
  const plans = aFolder("/home/bob/plans")
  store.saveAuthorizedFolders({ key: chat, owner: ada, folders: [work] })
  store.saveAuthorizedFolders({ key: chat, owner: bob, folders: [plans] })
  store.addApprovedProtectedFiles({ key: chat, owner: ada, files: ["/a"] })
  store.addApprovedProtectedFiles({ key: chat, owner: bob, files: ["/b"] })
  // This empties Bob's list for the chat. Ada's entry stands under the same chat and has to
  // outlast it in the file too, which is why a new store is asked.
  store.removeAuthorizedFolder({ key: chat, owner: bob, folderId: plans.folderId })
  const next = open()
  expect(next.readAuthorizedFolders(chat, ada)).toEqual([work])
  expect(next.readAuthorizedFolders(chat, bob)).toEqual([])
  expect(next.readApprovedProtectedFiles(chat, ada)).toEqual(["/a"])
})

it("leads whoever knows the draft to its chat", () => {
  const { open } = aStore()
  const store = open()
  store.saveAuthorizedFolders({ key: draft, owner: ada, folders: [work] })
  expect(store.hasFolderAccess(chat.chatId)).toBe(false)
  store.assignDraft({ ...draft, ...chat })
  // The second call repeats the first on purpose: assigning a draft again must neither fail nor
  // lose its folders.
  store.assignDraft({ ...draft, ...chat })
  expect(store.readAuthorizedFolders(draft, ada)).toEqual([work])
  const plans = aFolder("/home/ada/plans")
  // Saved by the draft's key, but looked for by the chat's key in a new store. Drafts don't
  // survive that, so the folders are found only if the draft's key led to the chat.
  store.saveAuthorizedFolders({ key: draft, owner: ada, folders: [work, plans] })
  expect(open().readAuthorizedFolders(chat, ada)).toEqual([work, plans])
})

it.each([
  { when: "the last one that holds it goes", kept: [], isThere: false },
  { when: "another one holds it still", kept: [aFolder("/home/ada/work/site")], isThere: true }
])("keeps the only folder of an older version when $when: $isThere", ({ kept, isThere }) => {
  // The older record lies within the folder that is removed below, so it is left without a holder
  // unless the kept list covers it.
  const site = aFolder("/home/ada/work/site")
  const { open, read } = aStore({
    chats: { chat: { ...site, owner: ada } },
    authorizedFolders: { chats: { chat: { owner: ada, folders: [work, ...kept] } }, drafts: {} }
  })
  const store = open()
  store.removeAuthorizedFolder({ key: chat, owner: ada, folderId: work.folderId })
  expect(store.readAuthorizedFolders(chat, ada)).toEqual(kept)
  // Where another folder still holds the older record, the list read above doesn't tell whether
  // that record is stored. Only the raw file does.
  expect("chat" in read().chats).toBe(isThere)
})

it("reads the only folder of an older version", () => {
  // In the older form the folder's fields and its owner stand together in one record per chat,
  // directly under "chats" and not under "authorizedFolders".
  const store = aStore({ chats: { chat: { ...work, owner: ada } } }).open()
  expect(store.readAuthorizedFolders(chat, ada)).toEqual([work])
  expect(store.readAuthorizedFolders(chat, bob)).toEqual([])
})

const allowed = (path: string, tier: SettingsFolder["tier"] = "ask"): SettingsFolder => ({
  ...aFolder(path),
  tier
})

it("keeps settings that it can't read, and those of others", () => {
  // Has an id and nothing else that a folder needs, so it can't be decoded. It must not show up in
  // what is read, nor get lost in what is saved.
  const strange = { folderId: "from a newer version" }
  const [plans, notes] = [allowed("/home/ada/plans"), allowed("/home/bob/notes")]
  const { open, read } = aStore({
    settingsFolders: {
      allowed: [
        { owner: ada, folders: [plans, strange] },
        { owner: bob, folders: [notes] }
      ],
      excluded: [work, strange]
    }
  })
  const store = open()
  expect(store.readSettingsFolders(ada)).toEqual({ allowed: [plans], excluded: [work] })
  // Allowed folders belong to an account, so with nobody signed in there are none. Excluded ones
  // have no owner and hold all the same.
  expect(store.readSettingsFolders(null)).toEqual({ allowed: [], excluded: [work] })
  store.saveAllowedSettingsFolders(ada, [])
  store.saveExcludedSettingsFolders([])
  store.saveAllowedSettingsFolders(bob, [])
  // Saving an empty list drops only the records that could be read. Ada's entry stays for the sake
  // of the strange one, while Bob's had nothing else and goes altogether.
  expect(read().settingsFolders).toEqual({
    allowed: [{ owner: ada, folders: [strange] }],
    excluded: [strange]
  })
})

it.each([
  { when: "it is new", known: ["/a"], added: "/b", paths: ["/a", "/b"] },
  { when: "it is there", known: ["/a", "/b"], added: "/a", paths: ["/a", "/b"] },
  { when: "it lies in another one", known: ["/a"], added: "/a/b", paths: ["/a"] },
  { when: "it holds others", known: ["/a/b", "/c", "/a/d"], added: "/a", paths: ["/c", "/a"] },
  { when: "its name only begins alike", known: ["/a"], added: "/ab", paths: ["/a", "/ab"] }
])("a chat's list takes a folder when $when", ({ known, added, paths }) => {
  // With "/a" added to "/a/b", "/c" and "/a/d", the new folder is first put at the end, then the
  // two that it covers are filtered out: "/c", "/a" remain.
  const folders = known.map(aFolder)
  const result = addAuthorizedFolder(folders, aFolder(added))
  expect(result.map(({ absolutePath }) => absolutePath)).toEqual(paths)
  const same = folders.find(({ absolutePath }) => absolutePath === added)
  // Compares the whole record and not just the path, so a folder that is shared again has to keep
  // its earlier id.
  if (same) expect(result).toContainEqual(same)
})

it("keeps the rules of a folder that is allowed again, and those of the folder within it", () => {
  const [work, site] = [allowed("/work", "read_only"), allowed("/work/site", "auto_approve")]
  // Same path as the first folder, but with the tier "ask" and a new id. The stored tier
  // "read_only" and the stored id both win, so the list comes out equal to the one before.
  const again = { ...allowed("/work"), folderId: randomUUID() }
  expect(withAllowedFolder([work, site], again)).toEqual([work, site])
})
