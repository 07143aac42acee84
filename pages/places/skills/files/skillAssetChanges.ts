/*
 * Applies a rename or deletion from the directory editor to a skill's assets and leaves the given
 * record unchanged. A refused change, such as one to SKILL.md, gives back the same object, so a
 * caller can tell it by identity.
 */
import {
  followMove as replaceSkillAssetPathPrefix,
  isInside,
  type EditorEntry,
  type EditorRename
} from "../../../base/directory-editor/index.ts"
import { getSkillFileTreePathContext, validateSkillFileTreeRenamePath } from "./skillFileTree.ts"
import { SKILL_ENTRY_FILE_PATH, type SkillAssets } from "./SkillFormValues.ts"

/** Moves a file, or a folder with all files in it. What would lie over another file stays where it is. */
export function renameSkillEditorAssetPath(
  assets: SkillAssets,
  { oldPath, newPath, entryType }: EditorRename
): SkillAssets {
  if (oldPath === SKILL_ENTRY_FILE_PATH) return assets
  const pathContext = getSkillFileTreePathContext(
    Object.keys(assets).map((path) => ({ type: "file", absolutePath: path }))
  )
  const rename = { newPath, oldPath, entryType, pathContext }
  if (!validateSkillFileTreeRenamePath(rename).isValid) return assets
  // A file has to match by its whole path, a folder by its prefix: from "docs" to "ref/old",
  // "docs/deep/b.md" becomes "ref/old/deep/b.md", and "docs.md" stays.
  return Object.fromEntries(
    Object.entries(assets).map(([path, content]) => [
      entryType === "file" && path !== oldPath
        ? path
        : replaceSkillAssetPathPrefix(path, oldPath, newPath),
      content
    ])
  )
}

export function deleteSkillEditorAssetPath(
  assets: SkillAssets,
  { path: deleted, entryType }: EditorEntry
): SkillAssets {
  if (deleted === SKILL_ENTRY_FILE_PATH) return assets
  return Object.fromEntries(
    Object.entries(assets).filter(([path]) =>
      entryType === "file" ? path !== deleted : !isInside(path, deleted)
    )
  )
}
