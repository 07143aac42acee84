/*
 * Answers what a page asks about the folders of a chat or a project, and keeps the connections of
 * chats in step with the answers. A change goes to the store first; then `takeAway` narrows what
 * the connections hold, from memory alone, and `postFolders` looks at the folders anew, hands them
 * on and shows them. Both steps share the map `given`, which remembers for each chat what its
 * connections were told last. A draft may become a chat at any await, so `store.followDraft` is
 * asked again after waits.
 */
import { randomUUID } from "node:crypto"
import {
  type AuthorizedFolder,
  MAX_AUTHORIZED_FOLDERS_PER_CHAT
} from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import { type ChatReference, toChatKey } from "#shared/desktop/computer-access/ChatReference.ts"
import {
  DesktopFolderAccessError,
  type FolderAccessForRequest,
  type FolderPick,
  type ShownFolder
} from "#shared/desktop/computer-access/folderAccess.ts"
import {
  type FolderAccessOwner,
  isSameOwner
} from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import type { ApprovalMode } from "#shared/desktop/files-layer/approvals.ts"
import type { WindowsFolderDescriptor } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import { isComputerAccessHomePath } from "#shared/helpers/local-folders/index.ts"
import { TimeoutError, withTimeout } from "#shared/helpers/values/withTimeout.ts"
import {
  type ComputerAccessPolicy,
  type GrantableFolder,
  toShownFolders
} from "../folder-rules/index.ts"
import type { PickedFolder, PickRules } from "./createFolderPicker.ts"
import { requireOwner } from "./createSettingsFolders.ts"
import {
  type FolderSnapshot,
  type FolderSnapshots,
  listGrantedFolders
} from "./effective/createFolderSnapshots.ts"
import { addAuthorizedFolder } from "./store/addAuthorizedFolder.ts"
import type { AuthorizedFolders, ChatProject } from "./store/AuthorizedFolders.ts"
import { isCovered } from "./store/folderCover.ts"
import type { OwnerReads } from "./toOwnerReads.ts"

/** A message waits no longer for folders to be looked at. One on the network can be away. */
const FOLDERS_SETTLE_MS = 1000

/** A chat's next request, whose workspace will want to reach this computer. */
export interface LocalBridgeOpening {
  readonly chat: ChatReference
  readonly owner: FolderAccessOwner
  readonly approvalMode: ApprovalMode
  /** It can take a few seconds. */
  readonly snapshot: Promise<FolderSnapshot>
}

/** The connections between chats' workspaces and this computer, as far as folders matter to them. */
export interface LocalBridges {
  /** Gives the id by which the request names the connection; null when there will be none. */
  readonly openLocalBridge: (opening: LocalBridgeOpening) => string | null
  readonly hasLocalBridgeSessions: (chatId: string) => boolean
  readonly assignLocalBridgeSessionsToChat: (draftKey: string, chatId: string) => void
  readonly setLocalBridgeSessionsFolders: (
    chat: ChatReference,
    authorizedFolders: readonly string[],
    windowsAuthorizedFolders: readonly WindowsFolderDescriptor[]
  ) => void
}

/** The questions that wait in chats. */
export interface WaitingPrompts {
  readonly hasWaitingApprovalPrompt: (chatId: string) => boolean | Promise<boolean>
  readonly assignApprovalPromptsToChat: (assignment: DraftAssignment) => void | Promise<void>
}

/** What people have taken back of the assistant's work. */
export interface UndoneCalls {
  readonly readUndoneComputerCallIds: (
    owner: FolderAccessOwner,
    chatId: string
  ) => Promise<readonly string[]>
}

/**
 * A draft that has become a chat. What was kept under `draftKey` belongs to `chatId` from then on.
 */
export interface DraftAssignment {
  readonly draftKey: string
  readonly chatId: string
}

export interface FolderAccessChannelsOptions {
  readonly store: AuthorizedFolders
  readonly owners: OwnerReads
  readonly snapshots: FolderSnapshots
  readonly pickGrantableFolder: (rules: PickRules) => Promise<PickedFolder>
  readonly readPolicy: () => Promise<Pick<ComputerAccessPolicy, "enabled">>
  readonly readComputerName: () => Promise<string | undefined>
  readonly readDisplayHomePath: () => Promise<string>
  readonly bridges: LocalBridges
  readonly prompts: WaitingPrompts
  readonly undos: UndoneCalls
}

interface OfChat {
  readonly chat: ChatReference
}

interface OfProject {
  readonly projectId: string
}

export interface FolderAccessChannels {
  readonly pickDesktopFolderAccessFolder: (asked: OfChat) => Promise<FolderPick>
  readonly getDesktopFolderAccessFolders: (asked: OfChat) => Promise<readonly ShownFolder[]>
  readonly removeDesktopFolderAccessFolder: (
    asked: OfChat & { readonly folderId: string }
  ) => Promise<readonly ShownFolder[]>
  readonly getProjectFolders: (asked: OfProject) => Promise<readonly ShownFolder[]>
  readonly removeProjectFolder: (
    asked: OfProject & { readonly folderId: string }
  ) => Promise<readonly ShownFolder[]>
  readonly assignDesktopFolderAccess: (assignment: DraftAssignment) => Promise<void>
  readonly getDesktopFolderAccessForRequest: (
    asked: OfChat & { readonly approvalMode: ApprovalMode }
  ) => Promise<FolderAccessForRequest>
  /** The folders of all chats have changed. What was taken away is out of reach first. */
  readonly refreshFolders: (takenAway: readonly AuthorizedFolder[]) => Promise<void>
}

/** What the pages of the work surface ask about folders. */
export function createFolderAccessChannels({
  store,
  owners,
  snapshots,
  pickGrantableFolder,
  readPolicy,
  readComputerName,
  readDisplayHomePath,
  bridges,
  prompts,
  undos
}: FolderAccessChannelsOptions): FolderAccessChannels {
  /** What the connections of each chat have been given last, by `toChatKey`. */
  const given = new Map<string, GivenFolders>()

  // Notes the list and tells the connections in one go, so the two can't drift apart. Folders
  // without a `windowsDescriptor` drop out of the second list: three folders, one of them with a
  // descriptor, give three paths and one descriptor. The two lists therefore don't match by index.
  function give(key: ChatReference, folders: readonly GrantableFolder[]): void {
    given.set(toChatKey(key), { chat: key, folders })
    bridges.setLocalBridgeSessionsFolders(
      key,
      folders.map(({ absolutePath }) => absolutePath),
      folders.flatMap(({ windowsDescriptor }) => windowsDescriptor ?? [])
    )
  }

  /** Brings the chat's connections and its page to what is stored by now. */
  async function postFolders(
    chat: ChatReference,
    owner: FolderAccessOwner
  ): Promise<readonly ShownFolder[]> {
    const snapshot = await snapshots.readFolders(chat, owner)
    // The draft is followed after the wait, not before. If it became a chat while the folders were
    // read, the entry has to lie under the chat's key, where later removals look for it.
    give(store.followDraft(chat), listGrantedFolders(snapshot))
    return snapshots.showFolders(snapshot)
  }

  /** Looking at the other folders takes a moment, in which the assistant could still come in. */
  function takeAway(chat: ChatReference, removed: readonly AuthorizedFolder[]): void {
    // Nothing is awaited here, so the shorter list goes out before any slow look at the disk. A
    // chat without an entry, or with an empty one, has nothing to lose and is left alone.
    const { folders } = given.get(toChatKey(chat)) ?? { folders: [] }
    if (folders.length === 0) return
    give(
      chat,
      folders.filter((folder) => !isCovered(folder, removed))
    )
  }

  async function bringToAll(
    owner: FolderAccessOwner,
    removed: readonly AuthorizedFolder[],
    isReached: (given: GivenFolders) => boolean
  ): Promise<void> {
    // The reached chats are settled before anything is narrowed, because `takeAway` rewrites the
    // very entries that `isReached` judges. Picked again afterwards, a chat that has just lost its
    // folder would no longer match and would miss the second pass. The first loop runs through
    // without an await, so all of these chats are narrowed before the first one is read anew.
    const reached = Array.from(given.values()).filter(isReached)
    for (const { chat } of reached) takeAway(chat, removed)
    // Some may have it by themselves.
    await Promise.all(reached.map(({ chat }) => postFolders(chat, owner)))
  }

  async function showProjectFolders(
    project: ChatProject,
    owner: FolderAccessOwner
  ): Promise<readonly ShownFolder[]> {
    // Hands over an empty first list and takes only `projectFolders` from the result, so what is
    // shown comes from the project and not from a chat.
    const checked = await snapshots.checkEffectiveFolders([], project, owner)
    return toShownFolders(checked.projectFolders, checked.excludedFolders)
  }

  /** A new connection gets the folders by itself. */
  async function readForBridge(
    chat: ChatReference,
    owner: FolderAccessOwner
  ): Promise<FolderSnapshot> {
    const snapshot = await snapshots.readFolders(chat, owner)
    const key = store.followDraft(chat)
    // Only noted, not sent, since the connection gets the same snapshot through its promise.
    // Without the note a later `takeAway` would find no entry for this chat and return without
    // narrowing anything.
    given.set(toChatKey(key), { chat: key, folders: listGrantedFolders(snapshot) })
    return snapshot
  }

  return {
    async refreshFolders(takenAway) {
      // Reaches each chat in `given`, whatever it holds. With nothing taken away the second pass
      // still matters, as it brings in folders that were added.
      await bringToAll(await requireOwner(owners), takenAway, () => true)
    },

    async pickDesktopFolderAccessFolder({ chat }) {
      const owner = await requireOwner(owners)
      const { excluded } = store.readSettingsFolders(owner)
      const picked = await pickGrantableFolder({ excluded })
      if (picked.status !== "picked") return picked
      // The dialog may have stood open while somebody else signed in.
      if (!isSameOwner(await requireOwner(owners), owner)) return { status: "cancelled" }
      const added = { ...picked.folder, folderId: randomUUID() }
      // The chat's folders are read only now, after the dialog, and saved below with no await
      // between, so a folder added meanwhile isn't overwritten.
      const folders = addAuthorizedFolder(store.readAuthorizedFolders(chat, owner), added)
      // Counts the list as it would be stored. Exactly the maximum still passes; one more is
      // refused and the store stays as it was.
      if (folders.length > MAX_AUTHORIZED_FOLDERS_PER_CHAT) {
        return { status: "refused", reason: "too_many" }
      }
      store.saveAuthorizedFolders({ key: chat, owner, folders })
      const shown = await postFolders(chat, owner)
      // Names the chat as it is by now, so a page that asked for a draft learns of the chat it has
      // become.
      return { status: "picked", chat: store.followDraft(chat), folders: shown }
    },

    async getDesktopFolderAccessFolders({ chat }) {
      return snapshots.readShownFolders({ key: chat, owner: await requireOwner(owners) })
    },

    async removeDesktopFolderAccessFolder({ chat, folderId }) {
      const owner = await requireOwner(owners)
      // Read before the removal, because `takeAway` needs the whole record and the caller sends no
      // more than its id.
      const stored = store.readAuthorizedFolders(chat, owner)
      const removed = stored.filter((folder) => folder.folderId === folderId)
      store.removeAuthorizedFolder({ key: chat, owner, folderId })
      takeAway(store.followDraft(chat), removed)
      return postFolders(chat, owner)
    },

    async getProjectFolders({ projectId }) {
      const owner = await requireOwner(owners)
      return showProjectFolders(store.readProjectFolders(projectId, owner), owner)
    },

    async removeProjectFolder({ projectId, folderId }) {
      const owner = await requireOwner(owners)
      const stored = store.readProjectFolders(projectId, owner)
      const removed = stored.folders.filter((folder) => folder.folderId === folderId)
      const project = {
        ...stored,
        folders: stored.folders.filter((folder) => folder.folderId !== folderId)
      }
      // Saved first, since the second pass of `bringToAll` goes by what is stored.
      store.saveProjectFolders(project)
      // Nothing in `given` tells which project a chat is in, so chats are found by what they hold:
      // one is reached as soon as one of its folders is covered by the removed one.
      await bringToAll(owner, removed, ({ folders }) =>
        folders.some((folder) => isCovered(folder, removed))
      )
      return showProjectFolders(project, owner)
    },

    async assignDesktopFolderAccess({ draftKey, chatId }) {
      const followed = store.followDraft({ draftKey })
      // The same draft may be assigned to the same chat twice, and the second time skips the check
      // below. Otherwise the chat would be refused for the very folders that the first time gave
      // it.
      const isRepeat = "chatId" in followed && followed.chatId === chatId
      const isKnown = async () =>
        store.hasFolderAccess(chatId) ||
        bridges.hasLocalBridgeSessions(chatId) ||
        (await prompts.hasWaitingApprovalPrompt(chatId))
      // Comes before any change, so a refusal leaves store, connections and prompts untouched. A
      // chat counts as known when it has folders, connections or a waiting question of its own,
      // which must not be mixed with those of a draft.
      if (!isRepeat && (await isKnown())) {
        throw new DesktopFolderAccessError({ code: "chat_already_known" })
      }
      store.assignDraft({ draftKey, chatId })
      const [draft, chat] = [toChatKey({ draftKey }), toChatKey({ chatId })]
      // Moves the note from the draft's key to the chat's, so that removals find it there. On a
      // repeat the draft's note is gone already, and the function returns before it reads the
      // folders again.
      const reached = given.get(draft)
      given.delete(draft)
      if (reached !== undefined) given.set(chat, { ...reached, chat: { chatId } })
      bridges.assignLocalBridgeSessionsToChat(draftKey, chatId)
      await prompts.assignApprovalPromptsToChat({ draftKey, chatId })
      if (reached === undefined) return
      // The chat may be in a project, whose folders no draft has. Nobody waits for them.
      requireOwner(owners)
        .then((owner) => postFolders({ chatId }, owner))
        .catch(() => {})
    },

    async getDesktopFolderAccessForRequest({ chat: asked, approvalMode }) {
      const owner = await requireOwner(owners)
      // When the policy is off, no connection is opened and the answer has no `computerAccess` at
      // all.
      if (!(await readPolicy()).enabled) return { folders: [] }
      const chat = store.followDraft(asked)
      // Not awaited, so that the connection can be opened while the folders are still being looked
      // at. The connection holds the whole promise; the request below waits for it only up to
      // `FOLDERS_SETTLE_MS`.
      const snapshot = readForBridge(chat, owner)
      const requestId = bridges.openLocalBridge({ chat, owner, approvalMode, snapshot })
      // A draft has no chat id to look up, so its list is empty.
      const undone =
        "chatId" in chat ? undos.readUndoneComputerCallIds(owner, chat.chatId) : Promise.resolve([])
      const [settled, undoneToolCallIds, computerName, homePath] = await Promise.all([
        withTimeout(FOLDERS_SETTLE_MS, snapshot).catch(nullWhenLate),
        withTimeout(FOLDERS_SETTLE_MS, undone).catch(nullWhenLate),
        readComputerName(),
        readDisplayHomePath()
      ])
      // Say the folders take 3 seconds: after 1000 ms `settled` is null, and the request goes out
      // with an empty `authorizedFolders` and `authorizedFoldersPending: true`, while the
      // connection still waits for the full snapshot. An empty list without that flag means that
      // no folder is granted. Undone calls that come late, or an empty list of them, are left out
      // without a flag.
      const granted = settled === null ? [] : listGrantedFolders(settled)
      return {
        computerAccess: {
          ...(requestId !== null && { requestId }),
          ...(computerName !== undefined && { computerName }),
          ...(isComputerAccessHomePath(homePath) && { homePath }),
          ...(undoneToolCallIds?.length && { undoneToolCallIds }),
          authorizedFolders: granted.map(({ displayPath }) => ({ displayPath })),
          ...(settled === null && { authorizedFoldersPending: true })
        },
        folders: settled === null ? [] : await snapshots.showFolders(settled)
      }
    }
  }
}

/**
 * Keeps the chat beside its folders, because the map's key is only what `toChatKey` made of it and
 * `bringToAll` needs the reference itself.
 */
interface GivenFolders {
  readonly chat: ChatReference
  readonly folders: readonly GrantableFolder[]
}

/**
 * Only lateness turns into null. Any other error is thrown on and fails the whole request.
 */
function nullWhenLate(error: unknown): null {
  if (error instanceof TimeoutError) return null
  throw error
}
