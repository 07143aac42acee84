import { Schema } from "effect"

/** Where the assistant sees what the user has shared. */
export const LOCAL_MOUNT_PATH = "/local-mount"

/**
 * What stands below the mount: one folder of the disk or, on Windows, whole drives. Then each path
 * begins with a drive's letter: "/local-mount/D/Work".
 */
export const MountedRoot = Schema.Union([
  Schema.String,
  Schema.Struct({
    /** In upper case. */
    drives: Schema.Array(Schema.String)
  })
])
export type MountedRoot = typeof MountedRoot.Type

/** Which spellings name the same entry of a folder. */
export const NameFolding = Schema.Struct({
  isCaseFolded: Schema.Boolean,
  isNormalizationFolded: Schema.Boolean
})
export type NameFolding = typeof NameFolding.Type

/** Every spelling is a name of its own. */
export const NO_FOLDING: NameFolding = { isCaseFolded: false, isNormalizationFolded: false }
export const FULL_FOLDING: NameFolding = { isCaseFolded: true, isNormalizationFolded: true }

/** How the folders of a change set compare names, as the files layer has found out on disk. */
export const FolderNameFolding = Schema.Struct({ path: Schema.String, nameFolding: NameFolding })
export type FolderNameFolding = typeof FolderNameFolding.Type
