/*
 * Lists a skill's files for the directory editor: SKILL.md first, then the assets in the
 * collator's order. SKILL.md can be edited but not deleted, moved or renamed, since a skill is not
 * read without it.
 */
import type { EditorFile } from "../../../base/directory-editor/index.ts"
import { SKILL_ENTRY_FILE_PATH, type SkillFormValues } from "./SkillFormValues.ts"

export interface SkillEditorFileTexts {
  readonly entryFileDisplayName: string
  /** Shown while a file is empty. */
  readonly entryFilePlaceholder: string
  readonly assetFilePlaceholder: string
  readonly invalidAssetPaths: readonly string[]
}

/** A skill's files as the directory editor takes them. */
export function getSkillEditorDirectoryFiles(
  { body, assets }: Pick<SkillFormValues, "body" | "assets">,
  {
    entryFileDisplayName,
    entryFilePlaceholder,
    assetFilePlaceholder,
    invalidAssetPaths
  }: SkillEditorFileTexts
): EditorFile[] {
  // Paths must match exactly to be marked as errors; one that is no asset has no effect.
  const invalid = new Set(invalidAssetPaths)
  return [
    {
      path: SKILL_ENTRY_FILE_PATH,
      displayName: entryFileDisplayName,
      content: body,
      placeholder: entryFilePlaceholder,
      capabilities: { canDelete: false, canEdit: true, canMove: false, canRename: false }
    },
    ...sortPaths(Object.keys(assets)).map((path): EditorFile => ({
      path,
      content: assets[path]!,
      placeholder: assetFilePlaceholder,
      validationState: invalid.has(path) ? "error" : undefined,
      capabilities: { canEdit: true }
    }))
  ]
}

/**
 * The getter gives a function bound to its collator, so it works on its own as a callback, and one
 * collator serves all sorting.
 */
const { compare } = new Intl.Collator()

/** In the order of the user's language. */
export const sortPaths = (paths: readonly string[]): string[] => paths.toSorted(compare)
