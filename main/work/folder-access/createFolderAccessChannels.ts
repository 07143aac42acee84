/*
 * Answers what pages ask about a chat's folders: picking, listing and removing them, moving a
 * draft's to its chat, and describing them for the next request. Except for the move, a call first
 * reads the owner, and what it returns comes from a snapshot of the folders. After a change the
 * grants in that snapshot also go to the chat's open connections. `given` keeps what those got
 * last, so that a removal can narrow them before a new snapshot is there. Keys go through
 * `store.followDraft`, since a draft can become a chat while a call waits.
 */
import { randomUUID } from "node:crypto"
import { MAX_AUTHORIZED_FOLDERS_PER_CHAT } from "#shared/desktop/computer-access/AuthorizedFolder.ts"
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
import { TimeoutError, withTimeout } from "#shared/helpers/values/withTimeout.ts"
import type { ComputerAccessPolicy, GrantableFolder } from "../folder-rules/index.ts"
import type { PickedFolder, PickRules } from "./createFolderPicker.ts"
import type { OwnerReads } from "./createOwnerReads.ts"
import { requireOwner } from "./createSettingsFolders.ts"
import {
  type FolderSnapshot,
  type FolderSnapshots,
  listGrantedFolders
} from "./effective/createFolderSnapshots.ts"
import { addAuthorizedFolder } from "./store/addAuthorizedFolder.ts"
import type { AuthorizedFolders } from "./store/AuthorizedFolders.ts"
import { isCovered } from "./store/folderCover.ts"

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

export interface DraftAssignment {
  readonly draftKey: string
  readonly chatId: string
}

export interface FolderAccessChannelsOptions {
  readonly store: AuthorizedFolders
  readonly owners: OwnerReads
  readonly snapshots: FolderSnapshots
  readonly pickGrantableFolder: (rules: PickRules) => Promise<PickedFolder>
  /**
   * Read anew for each request, so a change of the policy counts from the next one on.
   */
  readonly readPolicy: () => Promise<Pick<ComputerAccessPolicy, "enabled">>
  readonly readComputerName: () => Promise<string | undefined>
  readonly readDisplayHomePath: () => Promise<string>
  readonly bridges: LocalBridges
  readonly prompts: WaitingPrompts
}

interface OfChat {
  readonly chat: ChatReference
}

export interface FolderAccessChannels {
  readonly pickDesktopFolderAccessFolder: (asked: OfChat) => Promise<FolderPick>
  readonly getDesktopFolderAccessFolders: (asked: OfChat) => Promise<readonly ShownFolder[]>
  readonly removeDesktopFolderAccessFolder: (
    asked: OfChat & { readonly folderId: string }
  ) => Promise<readonly ShownFolder[]>
  readonly assignDesktopFolderAccess: (assignment: DraftAssignment) => Promise<void>
  readonly getDesktopFolderAccessForRequest: (
    asked: OfChat & { readonly approvalMode: ApprovalMode }
  ) => Promise<FolderAccessForRequest>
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
  prompts
}: FolderAccessChannelsOptions): FolderAccessChannels {
  /** What the connections of each chat have been given last, by `toChatKey`. */
  const given = new Map<string, readonly GrantableFolder[]>()

  // Records and sends together, so that `given` stays in step with the connections. Folders
  // without a Windows descriptor are left out of the second list, so the two can't be matched by
  // index.
  function give(key: ChatReference, folders: readonly GrantableFolder[]): void {
    given.set(toChatKey(key), folders)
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
    // The draft is followed only after the read, because it may have become a chat in the
    // meantime.
    give(store.followDraft(chat), listGrantedFolders(snapshot))
    return snapshots.showFolders(snapshot)
  }

  /** A new connection gets the folders by itself. */
  async function readForBridge(
    chat: ChatReference,
    owner: FolderAccessOwner
  ): Promise<FolderSnapshot> {
    const snapshot = await snapshots.readFolders(chat, owner)
    // Only recorded, not sent: the connection being opened receives this same snapshot as a
    // promise. Without the record, a later removal would find nothing to narrow.
    given.set(toChatKey(store.followDraft(chat)), listGrantedFolders(snapshot))
    return snapshot
  }

  return {
    async pickDesktopFolderAccessFolder({ chat }) {
      const owner = await requireOwner(owners)
      const { excluded } = store.readSettingsFolders(owner)
      const picked = await pickGrantableFolder({ excluded })
      if (picked.status !== "picked") return picked
      // The dialog may have stood open while somebody else signed in.
      if (!isSameOwner(await requireOwner(owners), owner)) return { status: "cancelled" }
      const added = { ...picked.folder, folderId: randomUUID() }
      // Read after the dialog has closed, so that folders added or removed while it stood open are
      // taken into account.
      const folders = addAuthorizedFolder(store.readAuthorizedFolders(chat, owner), added)
      // Counted on the list as it would be stored, and before saving, so a refused pick leaves the
      // store as it was.
      if (folders.length > MAX_AUTHORIZED_FOLDERS_PER_CHAT) {
        return { status: "refused", reason: "too_many" }
      }
      store.saveAuthorizedFolders({ key: chat, owner, folders })
      const shown = await postFolders(chat, owner)
      // The page may have asked with a draft key. It gets back the reference that holds by now.
      return { status: "picked", chat: store.followDraft(chat), folders: shown }
    },

    async getDesktopFolderAccessFolders({ chat }) {
      return snapshots.readShownFolders({ key: chat, owner: await requireOwner(owners) })
    },

    async removeDesktopFolderAccessFolder({ chat, folderId }) {
      const owner = await requireOwner(owners)
      const stored = store.readAuthorizedFolders(chat, owner)
      // Taken from the list before the removal, because the folder itself is needed below to tell
      // what it covers.
      const removed = stored.filter((folder) => folder.folderId === folderId)
      store.removeAuthorizedFolder({ key: chat, owner, folderId })
      // Looking at the others takes a moment, in which the assistant could still come in.
      const key = store.followDraft(chat)
      const reached = given.get(toChatKey(key)) ?? []
      // A quick cut that needs no look at the disk. Where the connections were given nothing,
      // there is nothing to take away.
      if (reached.length > 0) {
        give(
          key,
          reached.filter((folder) => !isCovered(folder, removed))
        )
      }
      // The full snapshot then replaces the quick cut, so a folder that was cut but is still
      // granted in another way comes back.
      return postFolders(chat, owner)
    },

    async assignDesktopFolderAccess({ draftKey, chatId }) {
      const followed = store.followDraft({ draftKey })
      // The same assignment may come twice. By the second time the chat can be known through the
      // draft's own folders, and without this exception the repeat would be turned away.
      const isRepeat = "chatId" in followed && followed.chatId === chatId
      const isKnown = async () =>
        store.hasFolderAccess(chatId) ||
        bridges.hasLocalBridgeSessions(chatId) ||
        (await prompts.hasWaitingApprovalPrompt(chatId))
      // A draft can only become a chat that has no stored folders, connections or waiting
      // questions yet. Otherwise two sets of folders would meet under one id.
      if (!isRepeat && (await isKnown())) {
        throw new DesktopFolderAccessError({ code: "chat_already_known" })
      }
      // From here until the connections have moved nothing is awaited, so no other call runs while
      // the store and `given` name the chat differently.
      store.assignDraft({ draftKey, chatId })
      const [draft, chat] = [toChatKey({ draftKey }), toChatKey({ chatId })]
      const reached = given.get(draft)
      given.delete(draft)
      // A repeat finds no entry under the draft, and the chat's own must then stay. An empty list
      // is an entry too, and moves along.
      if (reached !== undefined) given.set(chat, reached)
      bridges.assignLocalBridgeSessionsToChat(draftKey, chatId)
      await prompts.assignApprovalPromptsToChat({ draftKey, chatId })
    },

    async getDesktopFolderAccessForRequest({ chat: asked, approvalMode }) {
      const owner = await requireOwner(owners)
      // With access turned off no connection is opened, and the answer has no `computerAccess` at
      // all.
      if (!(await readPolicy()).enabled) return { folders: [] }
      const chat = store.followDraft(asked)
      // Not awaited here. The connection gets the promise and can wait for it to the end, while
      // the request itself gives the folders one second.
      const snapshot = readForBridge(chat, owner)
      const requestId = bridges.openLocalBridge({ chat, owner, approvalMode, snapshot })
      const [settled, computerName, homePath] = await Promise.all([
        withTimeout(FOLDERS_SETTLE_MS, snapshot).catch(nullWhenLate),
        readComputerName(),
        readDisplayHomePath()
      ])
      // Null means that the folders weren't looked at in time, which differs from an empty list.
      // After 1000 ms the request goes out with no folders and `authorizedFoldersPending`, and a
      // slow drive doesn't hold up the message.
      const granted = settled === null ? [] : listGrantedFolders(settled)
      return {
        computerAccess: {
          ...(requestId !== null && { requestId }),
          ...(computerName !== undefined && { computerName }),
          homePath,
          authorizedFolders: granted.map(({ displayPath }) => ({ displayPath })),
          ...(settled === null && { authorizedFoldersPending: true })
        },
        folders: settled === null ? [] : await snapshots.showFolders(settled)
      }
    }
  }
}

/**
 * Only lateness is forgiven. Any other error of the snapshot still fails the request.
 */
function nullWhenLate(error: unknown): null {
  if (error instanceof TimeoutError) return null
  throw error
}
