/*
 * Turns paths that a question is about into offers, and offers into stored folders once they are
 * accepted. An offer is made first and saves nothing; it carries the owner it was made for, and
 * for a project the project too. Accepting it checks the account, the policy and the disk anew,
 * since any of them may have changed while the question stood open. What still holds is merged
 * into the list that is stored by then, and the paths come back to the caller. An empty result
 * means that nothing was saved.
 */
import { randomUUID } from "node:crypto"
import {
  type AuthorizedFolder,
  MAX_AUTHORIZED_FOLDERS_PER_CHAT
} from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import {
  type FolderAccessOwner,
  isSameOwner
} from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import { isLocalFolderDisplayPath } from "#shared/helpers/local-folders/index.ts"
import type {
  ComputerAccessPolicy,
  FolderGrants,
  GrantableFolder
} from "../../folder-rules/index.ts"
import { addAuthorizedFolder } from "../store/addAuthorizedFolder.ts"
import type { AuthorizedFolders, ChatProject } from "../store/AuthorizedFolders.ts"
import { isCovered } from "../store/folderCover.ts"
import type { OwnerReads } from "../toOwnerReads.ts"
import type { FolderSnapshot } from "./createFolderSnapshots.ts"
import { selectProjectFolders } from "./selectProjectFolders.ts"

/** A folder that an answer would share. */
export type OfferedFolder = Omit<AuthorizedFolder, "folderId">

/**
 * Offered folders carry no id. They get one when the offer is accepted and they become records.
 */
export interface ChatOffer {
  readonly owner: FolderAccessOwner
  readonly folders: readonly OfferedFolder[]
}

export interface ProjectOffer {
  readonly project: ChatProject
  readonly folders: readonly OfferedFolder[]
}

export interface FolderOffersOptions {
  readonly store: AuthorizedFolders
  readonly grants: Pick<FolderGrants, "readChangedFolderGrant" | "readStoredFolder">
  readonly owners: OwnerReads
  readonly homePath: string
  readonly readPolicy: () => Promise<Pick<ComputerAccessPolicy, "enabled">>
}

export interface FolderOffers {
  /** Null when one of the paths can't be shared, or the chat has no room for them. */
  readonly offerChatFolders: (offer: {
    readonly folderPaths: readonly string[]
    readonly snapshot: Pick<FolderSnapshot, "owner" | "chatFolders">
  }) => Promise<ChatOffer | null>
  /** Gives the paths that were shared. Run it when the changes stand: they may have made the folders. */
  readonly authorizeChatFolders: (
    offered: ChatOffer,
    chat: ChatReference
  ) => Promise<readonly string[]>
  readonly authorizeProjectFolders: (
    offered: ProjectOffer,
    snapshot: Pick<FolderSnapshot, "owner" | "project">
  ) => Promise<readonly string[]>
}

/** Shares folders by the answer to a question about changes in them. */
export function createFolderOffers({
  store,
  grants,
  owners,
  homePath,
  readPolicy
}: FolderOffersOptions): FolderOffers {
  // A failed look counts as a folder that can't be shared, so one bad path can't make the whole
  // offer reject.
  const offerFolder = async (pickedPath: string): Promise<AuthorizedFolder | null> => {
    const grant = await grants.readChangedFolderGrant({ pickedPath, homePath }).catch(() => null)
    if (grant?.status !== "grantable" || !isLocalFolderDisplayPath(grant.displayPath)) return null
    return toRecord(grant)
  }

  /** Those that stand as they were offered. Empty when the account or the policy has changed. */
  async function readStanding(
    owner: FolderAccessOwner,
    offered: readonly OfferedFolder[]
  ): Promise<readonly AuthorizedFolder[]> {
    // The policy is asked only when the owner still matches. The recent owner is enough here: it
    // waits for a running read but starts none.
    const isAllowed = async () => {
      const current = await owners.readRecentDesktopFolderAccessOwner()
      return current !== null && isSameOwner(current, owner) && (await readPolicy()).enabled
    }
    if (!(await isAllowed())) return []
    const found = await Promise.all(
      offered.map((folder) => grants.readStoredFolder({ ...folder, folderId: randomUUID() }))
    )
    // Looking at folders takes a while.
    return (await isAllowed()) ? found.flatMap((grant) => (grant ? [toRecord(grant)] : [])) : []
  }

  /** Null when none of them stands any more, or there is no room for them beside those that are known. */
  async function join(
    { owner, folders: offered }: ChatOffer,
    readKnown: () => readonly AuthorizedFolder[]
  ) {
    // The known folders are read only after this wait, so that what was saved or removed in the
    // meantime is merged in and not overwritten by an older list.
    const standing = await readStanding(owner, offered)
    const folders = addAll(readKnown(), standing)
    // The limit counts the merged list, not the sum: a folder that merges into a known one takes
    // no extra room.
    if (standing.length === 0 || folders.length > MAX_AUTHORIZED_FOLDERS_PER_CHAT) return null
    return { folders, paths: standing.map(({ absolutePath }) => absolutePath) }
  }

  return {
    async offerChatFolders({ folderPaths, snapshot: { owner, chatFolders } }) {
      const read = await Promise.all(folderPaths.map(offerFolder))
      const folders = read.filter((folder) => folder !== null)
      // One path that can't be shared spoils the whole offer, because the question is about all of
      // them together.
      if (folders.length < read.length) return null
      // The new folders are merged among themselves first, so the offer names no folder inside
      // another one: away/deeper and away become just away. The second merge only serves to count.
      const merged = addAll([], folders)
      const all = addAll(
        chatFolders.map(({ record }) => record),
        merged
      )
      if (all.length > MAX_AUTHORIZED_FOLDERS_PER_CHAT) return null
      return { owner, folders: merged.map(toOffered) }
    },

    async authorizeChatFolders(offer, key) {
      const { owner } = offer
      // The store is read for the owner of the offer, and readStanding has made sure that this is
      // still who is signed in.
      const joined = await join(offer, () => store.readAuthorizedFolders(key, owner))
      if (joined === null) return []
      store.saveAuthorizedFolders({ key, owner, folders: joined.folders })
      return joined.paths
    },

    async authorizeProjectFolders({ project, folders }, snapshot) {
      const { projectId, owner } = project
      // The chat may have moved to another project since the offer. A snapshot of no project fails
      // here as well, as its project id is undefined.
      const isSameProject =
        snapshot.project?.projectId === projectId && isSameOwner(snapshot.owner, owner)
      if (!isSameProject) return []
      const joined = await join(
        { owner, folders },
        () => store.readProjectFolders(projectId, owner).folders
      )
      if (joined === null) return []
      store.saveProjectFolders({ projectId, owner, folders: joined.folders })
      return joined.paths
    }
  }
}

function toRecord(grant: GrantableFolder): AuthorizedFolder {
  // The status belongs to the look at the disk and not to the stored record. The id is always new,
  // also where the grant had one.
  const { status: _, ...folder } = grant
  return { ...folder, folderId: randomUUID() }
}

/** Null when the project has no room for the folders, or this chat would not get them. */
export function offerProjectFolders(
  { project, chatFolders }: Pick<FolderSnapshot, "project" | "chatFolders">,
  folders: readonly OfferedFolder[]
): ProjectOffer | null {
  if (project === null) return null
  // The ids only make these folders fit the functions that take records; the offer goes out with
  // the folders as they came.
  const added = folders.map((folder) => ({ ...folder, folderId: randomUUID() }))
  const enlarged = addAll(project.folders, added)
  const own = chatFolders.map(({ record }) => record)
  // Plays through what the chat would get if the project had the folders: its own ones come first,
  // then those of the project as far as there is room. In a full chat that holds /many/1, a new
  // /many/1/a is covered and can be offered, while /new would never reach the chat.
  const reached = [...own, ...selectProjectFolders(own, enlarged)]
  const hasRoom = enlarged.length <= MAX_AUTHORIZED_FOLDERS_PER_CHAT
  return hasRoom && folders.every((folder) => isCovered(folder, reached))
    ? { project, folders }
    : null
}

function toOffered(record: AuthorizedFolder): OfferedFolder {
  const { folderId: _, ...folder } = record
  return folder
}

/**
 * Adds one folder after another, so that each is merged with the result of those before it.
 */
const addAll = (
  folders: readonly AuthorizedFolder[],
  added: readonly AuthorizedFolder[]
): readonly AuthorizedFolder[] => added.reduce(addAuthorizedFolder, folders)
