/*
 * Reads and changes the folder settings of whoever is signed in: what is shared with all chats,
 * what is excluded, how far reading goes and which tier a folder has. A change is written to the
 * store; adding and removing then bring the chats up to date through `refreshFolders`. Each change
 * that goes through answers with the whole settings, read anew by `readChanged`, so a page never
 * has to work out the result by itself.
 */
import { randomUUID } from "node:crypto"
import {
  type AuthorizedFolder,
  MAX_AUTHORIZED_FOLDERS_PER_CHAT
} from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import { DesktopFolderAccessError } from "#shared/desktop/computer-access/folderAccess.ts"
import type { FolderAccessOwner } from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import type {
  FolderList,
  FolderSettings,
  SettingsFolderPick
} from "#shared/desktop/computer-access/folderSettings.ts"
import { FOLDER_TIERS, type FolderTier } from "#shared/desktop/files-layer/approvals.ts"
import type { ReadScope } from "#shared/desktop/files-layer/readScopes.ts"
import {
  type ComputerAccessPolicy,
  type FolderGrants,
  readScopeSettings
} from "../folder-rules/index.ts"
import type { PickedFolder, PickRules } from "./createFolderPicker.ts"
import { requireOwner, type SettingsFolderEdits } from "./createSettingsFolders.ts"
import { addAuthorizedFolder, withAllowedFolder } from "./store/addAuthorizedFolder.ts"
import type { AuthorizedFolders } from "./store/AuthorizedFolders.ts"
import type { OwnerReads } from "./toOwnerReads.ts"

export interface FolderSettingsOptions extends SettingsFolderEdits {
  readonly store: AuthorizedFolders
  readonly owners: OwnerReads
  readonly grants: Pick<FolderGrants, "readStoredFolder">
  readonly readPolicy: () => Promise<ComputerAccessPolicy>
  readonly pickGrantableFolder: (rules: PickRules) => Promise<PickedFolder>
  /** Brings all chats to what is stored by now. Those that were taken away go first. */
  readonly refreshFolders: (takenAway: readonly AuthorizedFolder[]) => Promise<void>
}

/** What a page of settings shows and changes of the assistant's ways on this computer. */
export function createFolderSettings({
  store,
  owners,
  grants,
  readPolicy,
  pickGrantableFolder,
  refreshFolders,
  removeSettingsFolder,
  setSettingsFolderTier
}: FolderSettingsOptions) {
  // Null when the policy leaves no read scope to show. The tier is fitted to the policy only in
  // the answer, not in the store: a folder stored as `auto_approve` shows as `ask` while the
  // organization forbids it, and as `auto_approve` again once it is allowed.
  async function read(owner: FolderAccessOwner): Promise<FolderSettings | null> {
    const policy = await readPolicy()
    const scope = readScopeSettings({ readScope: store.readReadScope(owner) }, policy)
    if (scope === null) return null
    const { allowed, excluded } = store.readSettingsFolders(owner)
    const tiers = listTiers(policy)
    return {
      readScope: scope.readScope,
      readScopes: scope.choices,
      tiers,
      allowed: await Promise.all(
        allowed.map(async ({ tier, ...record }) => {
          // A folder that can't be found now stays in the list under its stored display path, with
          // `isAvailable` false, so that a person can still see and remove it.
          const folder = await grants.readStoredFolder(record)
          return {
            folderId: record.folderId,
            displayPath: folder?.displayPath ?? record.displayPath,
            isAvailable: folder !== null,
            tier: tiers.includes(tier) ? tier : FOLDER_TIERS.ask
          }
        })
      ),
      excluded: excluded.map(({ folderId, displayPath }) => ({ folderId, displayPath }))
    }
  }

  // Asks again who is signed in, so the answer is about the owner at the end of the change. When
  // it throws, what was changed before stays changed.
  async function readChanged(): Promise<FolderSettings> {
    const settings = await read(await requireOwner(owners))
    // The organization has changed its mind meanwhile.
    if (settings === null) throw new DesktopFolderAccessError({ code: "not_allowed" })
    return settings
  }

  return {
    get: async () => read(await requireOwner(owners)),

    async add(list: FolderList): Promise<SettingsFolderPick> {
      const owner = await requireOwner(owners)
      const isExclusion = list === "excluded"
      // Exclusions hold only against sharing. A folder inside an excluded one may be picked as an
      // exclusion too, and `addAuthorizedFolder` settles how the two go together.
      const picked = await pickGrantableFolder({
        isExclusion,
        excluded: isExclusion ? [] : store.readSettingsFolders(owner).excluded
      })
      if (picked.status !== "picked") return picked
      const added = { ...picked.folder, folderId: randomUUID() }
      // The dialog may have stood open for long.
      const { allowed, excluded } = store.readSettingsFolders(owner)
      if (isExclusion) store.saveExcludedSettingsFolders(addAuthorizedFolder(excluded, added))
      else {
        // A new share starts at `ask`, and a higher tier takes a call of `setTier`. The limit
        // counts the list after the folder is merged in, so exactly the maximum is still saved.
        // Exclusions have no limit here.
        const folders = withAllowedFolder(allowed, { ...added, tier: FOLDER_TIERS.ask })
        if (folders.length > MAX_AUTHORIZED_FOLDERS_PER_CHAT) {
          return { status: "refused", reason: "too_many" }
        }
        store.saveAllowedSettingsFolders(owner, folders)
      }
      // A share takes nothing away, so the chats are only brought up to date. An exclusion is
      // handed over itself, so that what it covers leaves the chats first.
      await refreshFolders(isExclusion ? [added] : [])
      return { status: "picked", settings: await readChanged() }
    },

    async remove(list: FolderList, folderId: string): Promise<FolderSettings> {
      // Read before the removal, because the record is gone from the store afterwards and
      // `refreshFolders` needs more than the id.
      const { allowed } = store.readSettingsFolders(await requireOwner(owners))
      const { narrows } = await removeSettingsFolder(list, folderId)
      // Only a removal that `narrows` takes something from the chats. Otherwise they get an empty
      // list and are just read anew.
      await refreshFolders(narrows ? allowed.filter((folder) => folder.folderId === folderId) : [])
      return readChanged()
    },

    async setTier(folderId: string, tier: FolderTier): Promise<FolderSettings> {
      // A tier that the policy rules out is passed over without an error. The page learns from the
      // answer that the folder has kept its tier.
      if (listTiers(await readPolicy()).includes(tier)) await setSettingsFolderTier(folderId, tier)
      return readChanged()
    },

    async setReadScope(readScope: ReadScope): Promise<FolderSettings> {
      store.saveReadScope(await requireOwner(owners), readScope)
      return readChanged()
    }
  }
}

/**
 * With `autoApproveAllowed` false, `read_only` and `ask` are left. The order is that of
 * `FOLDER_TIERS`.
 */
const listTiers = ({ autoApproveAllowed }: ComputerAccessPolicy): readonly FolderTier[] =>
  Object.values(FOLDER_TIERS).filter(
    (tier) => autoApproveAllowed || tier !== FOLDER_TIERS.autoApprove
  )
