/*
 * Tests how the folders that count for a chat are selected, checked on disk and offered. Most of
 * the tests share one home with folders of the chat, its project and the settings, plus an
 * exclusion; they then move folders, change the account or take a folder back, and look at what is
 * still granted. An owner has to be read before a snapshot, since snapshots compare with the
 * recent owner and nobody is named until a read has finished. The last test needs no home and
 * plays Windows drives by descriptors.
 */
import { renameSync, symlinkSync, writeFileSync } from "node:fs"
import { expect, it } from "vitest"
import {
  MAX_AUTHORIZED_FOLDERS_PER_CHAT,
  type AuthorizedFolder
} from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import type { WindowsFolderDescriptor } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import { ada, aFolder, aHome, bob } from "../fixtures/aHome.ts"
import { createFolderOffers, offerProjectFolders } from "./createFolderOffers.ts"
import { type FolderSnapshot, listGrantedFolders } from "./createFolderSnapshots.ts"
import { readSessionFolders } from "./readSessionFolders.ts"
import { selectProjectFolders } from "./selectProjectFolders.ts"

const chat = { chatId: "chat" }
/**
 * Sibling folders, none of which covers another, so each takes up a place of its own.
 */
const many = (count: number): readonly AuthorizedFolder[] =>
  Array.from({ length: count }, (_, index) => aFolder(`/many/${index}`))
const pathsOf = (folders: readonly AuthorizedFolder[]) =>
  folders.map(({ absolutePath }) => absolutePath)

it("takes folders of the project as far as the chat has room, and none twice", () => {
  const project = ["/work/site", "/plans", "/plans/old", "/notes"].map(aFolder)
  // The chat's /work covers /work/site, and /plans, once selected, covers /plans/old. Two of the
  // four are left.
  expect(pathsOf(selectProjectFolders([aFolder("/work")], project))).toEqual(["/plans", "/notes"])
  // With one place left, the first folder that isn't covered takes it and the rest are passed
  // over, in the order of the project.
  const almostFull = many(MAX_AUTHORIZED_FOLDERS_PER_CHAT - 1)
  expect(pathsOf(selectProjectFolders(almostFull, project))).toEqual(["/work/site"])
  expect(selectProjectFolders(many(MAX_AUTHORIZED_FOLDERS_PER_CHAT), project)).toEqual([])
})

/** A chat with two folders of its own, one of its project, one of the settings, and an exclusion. */
function aSharedHome() {
  const home = aHome("work", "private/diary", "project", "settings")
  const share = (name: string) => aFolder(home.at(name))
  // The diary is the chat's own folder but lies under the excluded one, so it is shown and never
  // granted.
  const folders = [share("work"), share("private/diary")]
  home.store.saveAuthorizedFolders({ key: chat, owner: ada, folders })
  home.store.saveAllowedSettingsFolders(ada, [{ ...share("settings"), tier: "ask" }])
  home.store.saveExcludedSettingsFolders([share("private")])
  // The project is given to the chat here directly. The store's own list for the project stays
  // empty, which a later test relies on.
  home.projects.set("chat", { projectId: "p", owner: ada, folders: [share("project")] })
  return home
}
const granted = (snapshot: FolderSnapshot) =>
  listGrantedFolders(snapshot).map(({ displayPath }) => displayPath)

it("gives the assistant what is shared, there and not excluded", async () => {
  const { at, owners, snapshots } = aSharedHome()
  await owners.readDesktopFolderAccessOwner()
  expect(granted(await snapshots.readFolders(chat, ada))).toEqual([
    "~/work",
    "~/project",
    "~/settings"
  ])
  // The old path still leads to the same folder, but now by a link. That isn't the folder as it
  // was shared, so it must not be granted.
  renameSync(at("work"), at("moved"))
  symlinkSync("moved", at("work"))
  renameSync(at("project"), at("away"))
  expect(granted(await snapshots.readFolders(chat, ada))).toEqual(["~/settings"])
  // The page still lists what is gone, in the order chat, project, settings, exclusions. Folders
  // that aren't available are shown by their full path.
  expect(await snapshots.readShownFolders({ key: chat, owner: ada })).toMatchObject([
    { displayPath: at("work"), isAvailable: false },
    { displayPath: "~/private/diary", isAvailable: true, isExcluded: true },
    { displayPath: at("project"), isAvailable: false, source: "project" },
    { displayPath: "~/settings", isAvailable: true, source: "settings" },
    { displayPath: at("private"), source: "excluded" }
  ])
})

it("finds nothing for an account that has gone meanwhile", async () => {
  const { owners, signedIn, snapshots } = aSharedHome()
  await owners.readDesktopFolderAccessOwner()
  // Not awaited, so that the account changes while this snapshot is under way. It compares the
  // owner at its end, and finds Bob or nobody.
  const late = snapshots.readFolders(chat, ada)
  signedIn.owner = bob
  await owners.readDesktopFolderAccessOwner()
  expect(await late).toMatchObject({ project: null, folders: [], chatFolders: [] })
  expect(await snapshots.readShownFolders({ key: chat, owner: ada })).toEqual([])
  // The same chat gives Bob nothing, since folders are stored by owner.
  expect(granted(await snapshots.readFolders(chat, bob))).toEqual([])
})

it("never brings back a folder that was taken back while others were looked at", async () => {
  const { snapshots, store } = aSharedHome()
  const [work] = store.readAuthorizedFolders(chat, ada)
  // Stands in for the read of the current owner, which comes after the folders were checked. The
  // removal changes the store's revision, so the snapshot starts over. In the second round there
  // is nothing left to remove, and the revision has to stay the same for the loop to end.
  const takeBack = async () => {
    store.removeAuthorizedFolder({ key: chat, owner: ada, folderId: work!.folderId })
    return ada
  }
  const snapshot = await snapshots.readFolders(chat, ada, async () => null, takeBack)
  // The diary is left in the chat but excluded, and the project is null here, so only the folder
  // of the settings remains.
  expect(granted(snapshot)).toEqual(["~/settings"])
})

function aHomeWithOffers(isEnabled = true) {
  const home = aSharedHome()
  const offers = createFolderOffers({ ...home, readPolicy: async () => ({ enabled: isEnabled }) })
  return { ...home, offers }
}

it("offers a chat all of the folders or none", async () => {
  const { at, homePath, offers, owners, snapshots, store } = aHomeWithOffers()
  await owners.readDesktopFolderAccessOwner()
  writeFileSync(at("file"), "")
  const snapshot = await snapshots.readFolders(chat, ada)
  const offer = (...folderPaths: readonly string[]) =>
    offers.offerChatFolders({ folderPaths, snapshot })
  // A path that doesn't exist yet may be offered, but the plain file beside it makes the whole
  // offer null.
  expect(await offer(at("new/deeper"), at("file"))).toBeNull()
  // The home itself is too broad to share.
  expect(await offer(at("new"), homePath)).toBeNull()
  // None of these exist yet. The deeper path is merged into its parent, although the parent comes
  // last.
  const offered = await offer(at("away/deeper"), at("moved"), at("away"))
  expect(offered).toEqual({
    owner: ada,
    folders: [
      { absolutePath: at("moved"), displayPath: "~/moved" },
      { absolutePath: at("away"), displayPath: "~/away" }
    ]
  })
  // The changes have made one of them.
  renameSync(at("settings"), at("moved"))
  // The other offered folder was never made, so it is left out without failing the one that is
  // there.
  expect(await offers.authorizeChatFolders(offered!, chat)).toEqual([at("moved")])
  expect(pathsOf(store.readAuthorizedFolders(chat, ada))).toContain(at("moved"))
})

// Each case after the first changes one thing between the offer and its acceptance, and that alone
// must keep the folder from being saved.
it.each([
  { when: "all is as it was", change: {}, isGranted: true },
  { when: "somebody else is signed in", change: { next: bob }, isGranted: false },
  { when: "the organization has it off", change: { isEnabled: false }, isGranted: false },
  { when: "the chat is in another project", change: { projectId: "q" }, isGranted: false }
])("shares a folder with a project when $when: $isGranted", async ({ change, isGranted }) => {
  const {
    isEnabled,
    next = ada,
    projectId = "p"
  } = change as {
    readonly isEnabled?: boolean
    readonly next?: typeof ada
    readonly projectId?: string
  }
  const { at, offers, owners, signedIn, snapshots, store } = aHomeWithOffers(isEnabled)
  await owners.readDesktopFolderAccessOwner()
  const snapshot = await snapshots.readFolders(chat, ada)
  const folders = [{ absolutePath: at("settings"), displayPath: "~/settings" }]
  const offered = offerProjectFolders(snapshot, folders)
  signedIn.owner = next
  await owners.readDesktopFolderAccessOwner()
  // Accepting takes a snapshot of its own, so a chat that has changed its project is played by
  // another id in it.
  const now = { ...snapshot, project: { ...snapshot.project!, projectId } }
  const paths = isGranted ? [at("settings")] : []
  expect(await offers.authorizeProjectFolders(offered!, now)).toEqual(paths)
  // Also checks the store: a refusal must not only return nothing but leave nothing behind.
  expect(pathsOf(store.readProjectFolders("p", ada).folders)).toEqual(paths)
})

it("offers a project nothing that its chat would not get", () => {
  const records = many(MAX_AUTHORIZED_FOLDERS_PER_CHAT)
  // No folder needs to be on disk for this, as the offer compares records and not grants.
  const chatFolders = records.map((record) => ({ record, folder: null }))
  const project = { projectId: "p", owner: ada, folders: [] }
  expect(offerProjectFolders({ project, chatFolders }, [aFolder("/new")])).toBeNull()
  // The chat is full, but its own /many/1 covers this one already.
  expect(offerProjectFolders({ project, chatFolders }, [aFolder("/many/1/a")])).not.toBeNull()
  expect(offerProjectFolders({ project: null, chatFolders }, [])).toBeNull()
})

const identity = (volume: string) => ({ volume, id: "0".repeat(32) })
/**
 * The volume goes into the root's source and both identities, so the same letter with another
 * volume makes a different root.
 */
const onDrive = (drive: string, volume: string): WindowsFolderDescriptor => ({
  drive,
  rootSource: `\\Device\\${volume}`,
  rootIdentity: identity(volume),
  components: [{ name: "Work", identity: identity(volume) }]
})

// The letters in `found` are the drives whose folders are expected. A missing drive only drops its
// folder, while a letter with another volume behind it gives null for the whole session.
it.each([
  { when: "all drives are there", drives: [onDrive("C", "1"), onDrive("D", "2")], found: "CD" },
  { when: "one is away", drives: [onDrive("D", "2")], found: "D" },
  { when: "another volume has its letter", drives: [onDrive("C", "3")], found: null }
])("knows a session's folders of Windows when $when", ({ drives, found }) => {
  const folders = {
    authorizedFolders: ["C:\\Work", "D:\\Work"],
    windowsAuthorizedFolders: [onDrive("C", "1"), onDrive("D", "2")]
  }
  const expected = found && Array.from(found, (drive) => `${drive}:\\Work`)
  // The platform is passed in, so both branches run on any system. Elsewhere than on Windows the
  // plain paths count, and the empty list of drives takes nothing away.
  expect(readSessionFolders(folders, drives, "win32")).toEqual(expected)
  expect(readSessionFolders(folders, [], "linux")).toEqual(folders.authorizedFolders)
})
