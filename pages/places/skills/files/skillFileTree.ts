import {
  createDirectoryEditorPathContext,
  validateDirectoryRenamePath,
  validateFilePendingPath,
  type DirectoryEditorPathContext,
  type EditorRename,
  type EntryPathCheck
} from "../../../base/directory-editor/index.ts"
import { SKILL_ENTRY_FILE_PATH } from "./SkillFormValues.ts"

// A skill's paths follow the rules of every directory that is edited.
export { validateNormalizedRelativePath } from "#shared/records/skills/validateNormalizedRelativePath.ts"
export {
  getSuggestedEditorPath as getSuggestedSkillFileTreePath,
  hasFileAncestor,
  validateDirectoryPendingPath as validateSkillFileTreeDirectoryPath,
  validateFilePendingPath as validateSkillFileTreeFilePath
} from "../../../base/directory-editor/index.ts"

export interface SkillFileTreeEntry {
  /** A page is a folder. */
  readonly type: "file" | "page"
  /** From the skill's folder. */
  readonly absolutePath: string
  /** Its key in the tree. */
  readonly path: string
  readonly label: string
  readonly updatedAt?: string | undefined
}

/** The paths that are taken. Folders are, too, that exist only because something lies in them. */
export function getSkillFileTreePathContext(
  entries: readonly Pick<SkillFileTreeEntry, "type" | "absolutePath">[]
): DirectoryEditorPathContext {
  const pathsOf = (type: SkillFileTreeEntry["type"]): string[] =>
    entries.filter((entry) => entry.type === type).map(({ absolutePath }) => absolutePath)
  const files = [SKILL_ENTRY_FILE_PATH, ...pathsOf("file")].map((path) => ({ path }))
  return createDirectoryEditorPathContext(files, pathsOf("page"))
}

export interface SkillFileTreeRename extends EditorRename {
  readonly pathContext: DirectoryEditorPathContext
}

/** Whether something can have another path, with all that lies in it and over nothing else. */
export function validateSkillFileTreeRenamePath({
  newPath,
  oldPath,
  entryType,
  pathContext
}: SkillFileTreeRename): EntryPathCheck {
  if (newPath === oldPath) return { isValid: true, path: newPath }
  if (entryType === "file") return validateFilePendingPath(newPath, pathContext, oldPath)
  const files = Array.from(pathContext.filePaths, (path) => ({ path }))
  return validateDirectoryRenamePath({ files, pathContext, newPath, oldPath })
}
