import type { AuthorizedFolder } from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type { ShownFolder } from "#shared/desktop/computer-access/folderAccess.ts"
import {
  type FolderAccessOwner,
  isSameOwner
} from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import {
  type CheckedFolder,
  type EffectiveFolders,
  type FolderGrants,
  type GrantableFolder,
  toShownEffectiveFolders
} from "../../folder-rules/index.ts"
import type { AuthorizedFolders, ChatProject } from "../store/AuthorizedFolders.ts"
import type { OwnerReads } from "../toOwnerReads.ts"
import { withoutExcludedFolders } from "./exclusions.ts"
import { selectProjectFolders } from "./selectProjectFolders.ts"

/** What the assistant may reach in a chat, as it was on disk a moment ago. */
export interface FolderSnapshot extends EffectiveFolders {
  readonly owner: FolderAccessOwner
  /** Null for a chat of no project. */
  readonly project: ChatProject | null
  /** All that count, without the excluded ones. Those that are gone are among them and grant nothing. */
  readonly folders: readonly CheckedFolder[]
}

export type ReadProject = (
  chat: ChatReference,
  owner: FolderAccessOwner
) => Promise<ChatProject | null>

export interface FolderSnapshotsOptions {
  readonly store: AuthorizedFolders
  readonly grants: Pick<FolderGrants, "readStoredFolder">
  readonly owners: OwnerReads
  readonly readProject: ReadProject
}

export interface FolderSnapshots {
  readonly checkEffectiveFolders: (
    chat: readonly AuthorizedFolder[],
    project: ChatProject | null,
    owner: FolderAccessOwner
  ) => Promise<Omit<FolderSnapshot, "owner" | "project">>
  readonly readFolders: (
    chat: ChatReference,
    owner: FolderAccessOwner,
    readProject?: ReadProject,
    readCurrentOwner?: () => Promise<FolderAccessOwner | null>
  ) => Promise<FolderSnapshot>
  /** Empty when another account is signed in by now. */
  readonly showFolders: (snapshot: FolderSnapshot) => Promise<readonly ShownFolder[]>
  /** The list that a page shows for a chat. */
  readonly readShownFolders: (asked: {
    readonly key: ChatReference
    readonly owner: FolderAccessOwner
  }) => Promise<readonly ShownFolder[]>
}

/** Finds the folders that count for a chat: its own, its project's, and those of the settings. */
export function createFolderSnapshots({
  store,
  grants,
  owners,
  readProject: readProjectOfChat
}: FolderSnapshotsOptions): FolderSnapshots {
  const checkEffectiveFolders: FolderSnapshots["checkEffectiveFolders"] = async (
    chat,
    project,
    owner
  ) => {
    const { allowed, excluded } = store.readSettingsFolders(owner)
    const ofProject = selectProjectFolders(chat, project?.folders ?? [])
    const ofSettings = selectProjectFolders([...chat, ...ofProject], allowed)
    const checked = await Promise.all(
      [...chat, ...ofProject, ...ofSettings].map(async (record): Promise<CheckedFolder> => ({
        record,
        folder: await grants.readStoredFolder(record)
      }))
    )
    const settingsStart = chat.length + ofProject.length
    return {
      folders: withoutExcludedFolders(checked, excluded),
      chatFolders: checked.slice(0, chat.length),
      projectFolders: checked.slice(chat.length, settingsStart),
      settingsFolders: checked.slice(settingsStart),
      excludedFolders: excluded
    }
  }

  const readFolders: FolderSnapshots["readFolders"] = async (
    chat,
    owner,
    readProject = readProjectOfChat,
    readCurrentOwner = owners.readRecentDesktopFolderAccessOwner
  ) => {
    for (;;) {
      const { revision } = store
      const project = await readProject(chat, owner)
      const own = store.readAuthorizedFolders(chat, owner)
      const folders = await checkEffectiveFolders(own, project, owner)
      const current = await readCurrentOwner()
      if (current === null || !isSameOwner(current, owner)) {
        return { ...nothing, owner, excludedFolders: folders.excludedFolders }
      }
      // A folder that was taken back meanwhile must not come in again.
      if (store.revision === revision) return { owner, project, ...folders }
    }
  }

  const showFolders: FolderSnapshots["showFolders"] = async (snapshot) => {
    const current = await owners.readRecentDesktopFolderAccessOwner()
    const isCurrent = current !== null && isSameOwner(current, snapshot.owner)
    return isCurrent ? toShownEffectiveFolders(snapshot) : []
  }

  return {
    checkEffectiveFolders,
    readFolders,
    showFolders,
    readShownFolders: async ({ key, owner }) => showFolders(await readFolders(key, owner))
  }
}

/** For an account that isn't signed in any more. */
const nothing = {
  project: null,
  folders: [],
  chatFolders: [],
  projectFolders: [],
  settingsFolders: []
}

/** The folders of a snapshot that stand as they were shared. Nothing else may be given to the assistant. */
export const listGrantedFolders = ({
  folders
}: Pick<FolderSnapshot, "folders">): readonly GrantableFolder[] =>
  folders.flatMap(({ folder }) => folder ?? [])
