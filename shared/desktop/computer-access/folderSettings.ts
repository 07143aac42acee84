import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { FOLDER_TIERS } from "../files-layer/approvals.ts"
import { READ_SCOPES } from "../files-layer/readScopes.ts"
import { DesktopFolderAccessError, folderRefusals, ShownFolder } from "./folderAccess.ts"

const ReadScope = Schema.Literals(Object.values(READ_SCOPES))
const FolderTier = Schema.Literals(Object.values(FOLDER_TIERS))

const { folderId, displayPath, isAvailable } = ShownFolder.fields

/** What the assistant may do on this computer in every chat. */
export const FolderSettings = Schema.Struct({
  readScope: ReadScope,
  /** From the narrowest to the widest. */
  readScopes: Schema.Array(ReadScope),
  /** What may be set for a folder: the organization can want each change to be asked about. */
  tiers: Schema.Array(FolderTier),
  /** Shared with all chats. */
  allowed: Schema.Array(Schema.Struct({ folderId, displayPath, isAvailable, tier: FolderTier })),
  /** Kept from the assistant, whoever is signed in. */
  excluded: Schema.Array(Schema.Struct({ folderId, displayPath }))
})
export type FolderSettings = typeof FolderSettings.Type

/** The two lists of folders in the settings. */
export const FolderList = Schema.Literals(["allowed", "excluded"])
export type FolderList = typeof FolderList.Type

export const SettingsFolderPick = Schema.Union([
  Schema.Struct({ status: Schema.Literal("picked"), settings: FolderSettings }),
  Schema.Struct({ status: Schema.Literal("cancelled") }),
  Schema.Struct({ status: Schema.Literal("refused"), reason: Schema.Literals(folderRefusals) })
])
export type SettingsFolderPick = typeof SettingsFolderPick.Type

const answer = { success: FolderSettings, error: DesktopFolderAccessError }

/** Each change counts at once, also for what the assistant is doing. */
export class FolderSettingsRpcs extends RpcGroup.make(
  /** Null where the assistant may not come to this computer at all. */
  Rpc.make("folderSettings.get", { ...answer, success: Schema.NullOr(FolderSettings) }),
  /** Has the person pick a folder. */
  Rpc.make("folderSettings.add", {
    ...answer,
    payload: { list: FolderList },
    success: SettingsFolderPick
  }),
  Rpc.make("folderSettings.remove", { ...answer, payload: { list: FolderList, folderId } }),
  Rpc.make("folderSettings.setTier", { ...answer, payload: { folderId, tier: FolderTier } }),
  Rpc.make("folderSettings.setReadScope", { ...answer, payload: { readScope: ReadScope } })
) {}
