import { Schema } from "effect"
import { FOLDER_TIERS } from "../files-layer/approvals.ts"
import { WindowsFolderDescriptor } from "../files-layer/WindowsFolderDescriptor.ts"

/** A folder that a person has shared, as it was then. Another one may stand there by now. */
export const AuthorizedFolder = Schema.Struct({
  folderId: Schema.String.check(Schema.isUUID()),
  /** The real path. */
  absolutePath: Schema.String,
  /** As the person sees it, such as "~/Projects". */
  displayPath: Schema.String,
  /** On Windows. */
  windowsDescriptor: Schema.optionalKey(WindowsFolderDescriptor),
  /** Elsewhere, of a folder on another drive than the home: where that drive is found. */
  mountFolder: Schema.optionalKey(Schema.String)
})
export type AuthorizedFolder = typeof AuthorizedFolder.Type

/** A folder that is shared with every chat, and what may happen in it. */
export const SettingsFolder = Schema.Struct({
  ...AuthorizedFolder.fields,
  tier: Schema.Literals(Object.values(FOLDER_TIERS))
})
export type SettingsFolder = typeof SettingsFolder.Type

/** As many folders as count for one chat, and as a project can have. */
export const MAX_AUTHORIZED_FOLDERS_PER_CHAT = 20
