/*
 * Keeps in one settings file what people have shared: by chat or draft, by project, and by account
 * for the settings. Reading decodes the stored entries and picks those of the asking account,
 * except for the exclusions, which hold for everybody. Writing reads the present state, replaces
 * the account's own part and saves through one private method that also raises the revision. Draft
 * keys are turned into chat ids by a map that lives only in memory and is filled when a draft is
 * assigned.
 */
import { Option, Schema } from "effect"
import { join } from "node:path"
import {
  AuthorizedFolder,
  SettingsFolder
} from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import {
  FolderAccessOwner,
  isSameOwner
} from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import { READ_SCOPES, type ReadScope } from "#shared/desktop/files-layer/readScopes.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { SettingsStore } from "../../../base/settings/index.ts"
import { removeUnfinished } from "../../../base/storage/index.ts"
import type { Logger } from "../../../base/telemetry/index.ts"
import { type ChatEntries, readEntries, toChatEntries, withEntries } from "./chatEntries.ts"
import { isCovered } from "./folderCover.ts"
import { type FolderRecords, readFolderRecords } from "./folderRecords.ts"

const STORE_NAME = "local-folders"

const owned = { owner: FolderAccessOwner }
/**
 * Reads the owner alone, so that an entry can still be told as somebody's when the rest of it
 * cannot be decoded.
 */
const readOwner = Schema.decodeUnknownOption(Schema.Struct(owned))
/**
 * The single folder is stored flat, with its owner among its own fields, unlike the lists below.
 */
const readFolder = Schema.decodeUnknownOption(
  Schema.Struct({ ...AuthorizedFolder.fields, ...owned })
)
const readFolders = Schema.decodeUnknownOption(
  Schema.Struct({ ...owned, folders: Schema.Array(AuthorizedFolder) })
)
/**
 * A scope that is not among READ_SCOPES fails to decode, and so counts as not chosen.
 */
const readScopeOf = Schema.decodeUnknownOption(
  Schema.Struct({ ...owned, readScope: Schema.Literals(Object.values(READ_SCOPES)) })
)
const readFiles = Schema.decodeUnknownOption(
  Schema.Struct({ ...owned, files: Schema.Array(Schema.String) })
)

/** The folders of a project, which all of its chats have. */
const ChatProject = Schema.Struct({
  ...owned,
  projectId: Schema.String,
  folders: Schema.Array(AuthorizedFolder)
})
export type ChatProject = typeof ChatProject.Type

interface Owned {
  readonly owner: FolderAccessOwner
}
interface OfChat extends Owned {
  readonly key: ChatReference
}

/** All that is stored of chats. */
interface ChatAccess {
  /** One folder each, of the time when a chat could have no more. It counts for who has no list. */
  readonly single: ChatEntries
  readonly authorizedFolders: ChatEntries
  readonly approvedProtectedFiles: ChatEntries
}

export interface SettingsFolders {
  readonly allowed: readonly SettingsFolder[]
  /** The same for all accounts. */
  readonly excluded: readonly AuthorizedFolder[]
}

/** The folders that people have shared, in a file of their own. Everybody finds only their own. */
export class AuthorizedFolders {
  #file: SettingsStore
  #log: Logger
  #revision = 0
  #unreadableExclusions = 0
  /** Which chat a draft has become, in this run. */
  #chatIds = new Map<string, string>()

  constructor({ folder, log }: { readonly folder: string; readonly log: Logger }) {
    const path = join(folder, `${STORE_NAME}.json`)
    // A failed cleanup is only logged, and the store opens all the same.
    try {
      removeUnfinished(path)
    } catch (error) {
      log.warn("local_folder_store_cleanup_failed", { error })
    }
    this.#file = new SettingsStore(path)
    this.#log = log
    // The map from drafts to chats starts empty, so drafts still in the file come from before this
    // store was opened. They are dropped, and without any there is no write.
    const { single, authorizedFolders, approvedProtectedFiles } = this.#readChats()
    const hasDrafts = [single, authorizedFolders, approvedProtectedFiles].some(
      ({ drafts }) => Object.keys(drafts).length > 0
    )
    if (!hasDrafts) return
    this.#saveChats({
      single: withoutDrafts(single),
      authorizedFolders: withoutDrafts(authorizedFolders),
      approvedProtectedFiles: withoutDrafts(approvedProtectedFiles)
    })
  }

  /** Another one after each change: what was read before it may hold no longer. */
  get revision(): number {
    return this.#revision
  }

  /** The chat that a draft has become, for all who have begun something with the draft. */
  followDraft(key: ChatReference): ChatReference {
    // Once draft "d" has been assigned to chat "c", its key gives chat "c". A draft not yet
    // assigned and a key that already names a chat come back as they are.
    const chatId = "draftKey" in key ? this.#chatIds.get(key.draftKey) : undefined
    return chatId === undefined ? key : { chatId }
  }

  readAuthorizedFolders(key: ChatReference, owner: FolderAccessOwner): readonly AuthorizedFolder[] {
    // The single folder counts only if there are no entries, or all of them surely belong to other
    // accounts. An entry whose owner cannot be read is not surely another's, so the answer is then
    // the account's own readable list, or nothing.
    const lists = readEntries(this.#readChats().authorizedFolders, this.followDraft(key))
    // A list that nobody can read still takes the place of the single folder.
    if (!lists.every(isOfOthers(owner))) return findOwn(owner, lists, readFolders)?.folders ?? []
    const single = this.#readSingle({ key, owner })
    return single === null ? [] : [single]
  }

  saveAuthorizedFolders({
    key,
    owner,
    folders
  }: OfChat & { readonly folders: readonly AuthorizedFolder[] }): void {
    const access = this.#readChats()
    // An empty list is stored as well: it is what keeps the single folder from counting again.
    const authorizedFolders = withOwn(access.authorizedFolders, this.followDraft(key), {
      owner,
      folders
    })
    this.#saveChats({ ...access, authorizedFolders })
  }

  removeAuthorizedFolder({
    key: asked,
    owner,
    folderId
  }: OfChat & { readonly folderId: string }): void {
    // Resolved once, so that all reads and the write below mean the same chat.
    const key = this.followDraft(asked)
    const folders = this.readAuthorizedFolders(key, owner)
    const removed = folders.find((folder) => folder.folderId === folderId)
    // An unknown id changes nothing, so there is no write and the revision stays.
    if (removed === undefined) return
    const kept = folders.filter((folder) => folder !== removed)
    const access = this.#readChats()
    const single = this.#readSingle({ key, owner })
    // The single folder goes too if the removed one covers it and none of those kept does. For a
    // chat without a list of its own, the removed folder is that single one.
    const isSingleGone = single !== null && isCovered(single, [removed]) && !isCovered(single, kept)
    this.#saveChats({
      ...access,
      ...(isSingleGone && { single: withEntries(access.single, key, []) }),
      authorizedFolders: withOwn(access.authorizedFolders, key, { owner, folders: kept })
    })
  }

  readApprovedProtectedFiles(key: ChatReference, owner: FolderAccessOwner): readonly string[] {
    const lists = readEntries(this.#readChats().approvedProtectedFiles, this.followDraft(key))
    return findOwn(owner, lists, readFiles)?.files ?? []
  }

  /** Gives all that the chat may read by now. */
  addApprovedProtectedFiles({
    key,
    owner,
    files: added
  }: OfChat & { readonly files: readonly string[] }): readonly string[] {
    // Earlier files come first and none stands twice: "a", "b" with "b", "c" added gives "a", "b",
    // "c".
    const files = [...new Set([...this.readApprovedProtectedFiles(key, owner), ...added])]
    const access = this.#readChats()
    this.#saveChats({
      ...access,
      approvedProtectedFiles: withOwn(access.approvedProtectedFiles, this.followDraft(key), {
        owner,
        files
      })
    })
    return files
  }

  /** Whether anybody has shared anything with the chat. */
  hasFolderAccess(chatId: string): boolean {
    // An entry counts by being there, whoever owns it, in any of the three kinds and even if its
    // list is empty.
    return Object.values(this.#readChats()).some(
      (entries: ChatEntries) => readEntries(entries, { chatId }).length > 0
    )
  }

  /** All of it in one write: an end of the app leaves it with the draft or with the chat. */
  assignDraft({ draftKey, chatId }: { readonly draftKey: string; readonly chatId: string }): void {
    // Where the chat already has entries of this kind, they win and the draft's are dropped. Each
    // kind is decided by itself.
    const move = (entries: ChatEntries): ChatEntries => {
      const ofDraft = readEntries(entries, { draftKey })
      if (ofDraft.length === 0) return entries
      const ofChat = readEntries(entries, { chatId })
      const withoutDraft = withEntries(entries, { draftKey }, [])
      return withEntries(withoutDraft, { chatId }, ofChat.length > 0 ? ofChat : ofDraft)
    }
    const { single, authorizedFolders, approvedProtectedFiles } = this.#readChats()
    this.#saveChats({
      single: move(single),
      authorizedFolders: move(authorizedFolders),
      approvedProtectedFiles: move(approvedProtectedFiles)
    })
    // Set after the write: if that throws, the draft's key still leads to what is stored under the
    // draft.
    this.#chatIds.set(draftKey, chatId)
  }

  readProjectFolders(projectId: string, owner: FolderAccessOwner): ChatProject {
    const isOwn = isProject({ projectId, owner })
    // A project without an entry gives one with no folders, so callers need not ask for null.
    return this.#readProjects().readable.find(isOwn) ?? { projectId, owner, folders: [] }
  }

  saveProjectFolders(project: ChatProject): void {
    const isOwn = isProject(project)
    const { readable, unreadable } = this.#readProjects()
    const others = readable.filter((other) => !isOwn(other))
    // Records that could not be decoded are written back as they were, or saving one project would
    // delete them.
    this.#save({ projectFolders: [...unreadable, ...others, project] })
  }

  readSettingsFolders(owner: FolderAccessOwner | null): SettingsFolders {
    const { allowed, excluded } = this.#readSettings()
    // Without an owner there are no allowed folders, but the exclusions still hold.
    const own = owner === null ? undefined : allowed.find(isEntryOf(owner))
    const exclusions = readFolderRecords(excluded, AuthorizedFolder)
    this.#tellUnreadable(exclusions.unreadable.length)
    return {
      allowed: readFolderRecords(foldersOf(own), SettingsFolder).readable,
      excluded: exclusions.readable
    }
  }

  saveAllowedSettingsFolders(owner: FolderAccessOwner, folders: readonly SettingsFolder[]): void {
    const { allowed, excluded } = this.#readSettings()
    const isOwn = isEntryOf(owner)
    const stored = foldersOf(allowed.find(isOwn))
    // Folders of this account that cannot be decoded stay in the file, although the caller never
    // sees them. The account's entry goes only when neither these nor new ones are left.
    const kept = [...readFolderRecords(stored, SettingsFolder).unreadable, ...folders]
    const others = allowed.filter((entry) => !isOwn(entry))
    const own = kept.length === 0 ? [] : [{ owner, folders: kept }]
    this.#save({ settingsFolders: { allowed: [...others, ...own], excluded } })
  }

  saveExcludedSettingsFolders(folders: readonly AuthorizedFolder[]): void {
    const { allowed, excluded } = this.#readSettings()
    // The caller knows only the readable exclusions, so the others have to be added again here.
    const { unreadable } = readFolderRecords(excluded, AuthorizedFolder)
    this.#save({ settingsFolders: { allowed, excluded: [...unreadable, ...folders] } })
  }

  /** How far the assistant may read. Null while the person has not chosen. */
  readReadScope(owner: FolderAccessOwner): ReadScope | null {
    return findOwn(owner, this.#readScopes(), readScopeOf)?.readScope ?? null
  }

  saveReadScope(owner: FolderAccessOwner, readScope: ReadScope): void {
    // Entries whose owner cannot be read are kept, too, since they are not known to be this
    // account's.
    const others = this.#readScopes().filter((entry) => !isEntryOf(owner)(entry))
    this.#save({ readScopes: [...others, { owner, readScope }] })
  }

  /** Once: the settings are read with each request. */
  #tellUnreadable(count: number): void {
    // Warns when the number changes to anything but zero: the counts 0, 2, 2, 0, 2 give two
    // warnings, at the first 2 and at the last.
    if (count === this.#unreadableExclusions) return
    this.#unreadableExclusions = count
    if (count > 0) this.#log.warn("local_folder_settings_exclusions_unreadable", { count })
  }

  #readSingle({ key, owner }: OfChat): AuthorizedFolder | null {
    const single = findOwn(
      owner,
      readEntries(this.#readChats().single, this.followDraft(key)),
      readFolder
    )
    if (single === null) return null
    // The owner is taken off, so that the folder has the same form as one from a list.
    const { owner: _, ...folder } = single
    return folder
  }

  #readChats(): ChatAccess {
    // The single folders lie directly under "chats" and "drafts", while each of the two lists has
    // a setting of its own that holds both.
    const at = (name: string) => this.#file.getSetting(name)
    return {
      single: toChatEntries({ chats: at("chats"), drafts: at("drafts") }),
      authorizedFolders: toChatEntries(at("authorizedFolders")),
      approvedProtectedFiles: toChatEntries(at("approvedProtectedFiles"))
    }
  }

  #saveChats({ single, ...lists }: ChatAccess): void {
    // The reverse of #readChats: spreading single puts its chats and drafts back at the top of the
    // file. The names of the other two fields are the names of their settings, so renaming a field
    // would move its data.
    this.#save({ ...single, ...lists })
  }

  #save(values: Readonly<Record<string, unknown>>): void {
    // Raised before the write, so that a write that throws still makes earlier reads count as
    // outdated.
    this.#revision += 1
    this.#file.setSettings(values)
  }

  #readProjects(): FolderRecords<ChatProject> {
    return readFolderRecords(this.#file.getSetting("projectFolders"), ChatProject)
  }

  #readScopes(): readonly unknown[] {
    const value = this.#file.getSetting("readScopes")
    return Array.isArray(value) ? value : []
  }

  #readSettings(): { readonly allowed: readonly unknown[]; readonly excluded: unknown } {
    const value = this.#file.getSetting("settingsFolders")
    // What is missing or of the wrong form reads as empty. The exclusions are handed on undecoded,
    // for the callers to part the readable from the unreadable.
    const { allowed, excluded = [] } = isRecord(value) ? value : {}
    return { allowed: Array.isArray(allowed) ? allowed : [], excluded }
  }
}

const withoutDrafts = ({ chats }: ChatEntries): ChatEntries => ({ chats, drafts: {} })

function ownedBy<Entry extends Owned>(
  owner: FolderAccessOwner,
  entry: Option.Option<Entry>
): Entry | null {
  // An entry that could not be decoded and one of another account both give null.
  return Option.getOrNull(Option.filter(entry, (found) => isSameOwner(found.owner, owner)))
}

function findOwn<Entry extends Owned>(
  owner: FolderAccessOwner,
  entries: readonly unknown[],
  read: (entry: unknown) => Option.Option<Entry>
): Entry | null {
  // The first entry that is both readable and the account's own, so a broken one does not hide a
  // good one after it.
  return entries.map((entry) => ownedBy(owner, read(entry))).find((entry) => entry !== null) ?? null
}

/**
 * False for an entry whose owner cannot be read. Such an entry is therefore not carried over when
 * an account saves its own for the same chat.
 */
const isOfOthers =
  (owner: FolderAccessOwner) =>
  (entry: unknown): boolean =>
    Option.exists(readOwner(entry), (found) => !isSameOwner(found.owner, owner))

/** What other accounts have shared with the same chat stays theirs. */
const withOwn = (
  entries: ChatEntries,
  key: ChatReference,
  own: Owned & Readonly<Record<string, unknown>>
): ChatEntries =>
  withEntries(entries, key, [...readEntries(entries, key).filter(isOfOthers(own.owner)), own])

const isProject =
  ({ projectId, owner }: Omit<ChatProject, "folders">) =>
  (other: ChatProject): boolean =>
    other.projectId === projectId && isSameOwner(other.owner, owner)

/**
 * Not the opposite of isOfOthers: for an unreadable owner both are false.
 */
const isEntryOf =
  (owner: FolderAccessOwner) =>
  (entry: unknown): boolean =>
    ownedBy(owner, readOwner(entry)) !== null

const foldersOf = (entry: unknown): unknown => (isRecord(entry) ? entry["folders"] : undefined)
