import { MAX_SKILL_ASSET_BYTES } from "#shared/records/skills/limits.ts"
import { sourceTextExtensions, sourceTextFilenames } from "../../../base/directory-editor/index.ts"
import type { TranslateSkillEditor } from "./skillBody.ts"
import { SKILL_ENTRY_FILE_PATH, type SkillAssets } from "./SkillFormValues.ts"

const EDITABLE_SKILL_ASSET_FILENAMES = sourceTextFilenames
const EDITABLE_SKILL_ASSET_EXTENSIONS = sourceTextExtensions

/** Whether a file beside SKILL.md is text, by its name. */
export function isEditableSkillAssetName(path: string): boolean {
  if (path === SKILL_ENTRY_FILE_PATH) return false
  const name = path.slice(path.lastIndexOf("/") + 1).toLowerCase()
  const dot = name.lastIndexOf(".")
  return (
    EDITABLE_SKILL_ASSET_FILENAMES.has(name) ||
    (dot !== -1 && EDITABLE_SKILL_ASSET_EXTENSIONS.has(name.slice(dot + 1)))
  )
}

/** Whether a path is that of a file which programs and systems keep for themselves. */
export const isHiddenSkillImportPath = (path: string): boolean =>
  path.split("/").some((name) => name.startsWith(".") || name === "__MACOSX")

const encoder = new TextEncoder()

export function isSkillAssetSizeOverLimit(content: string): boolean {
  // One character takes up to three bytes, so that most texts need no counting.
  if (content.length * 3 <= MAX_SKILL_ASSET_BYTES) return false
  return (
    content.length > MAX_SKILL_ASSET_BYTES || encoder.encode(content).length > MAX_SKILL_ASSET_BYTES
  )
}

export const getOversizedSkillAssetPaths = (assets: SkillAssets): string[] =>
  Object.keys(assets)
    .filter((path) => isSkillAssetSizeOverLimit(assets[path]!))
    .toSorted()

/** Names the files that are too large, or gives null. */
export function getSkillAssetsSizeErrorMessage(
  t: TranslateSkillEditor,
  assets: SkillAssets
): string | null {
  const paths = getOversizedSkillAssetPaths(assets)
  if (paths.length === 0) return null
  return t("fields.assets.errors.max_file_size_files", {
    maxKiB: MAX_SKILL_ASSET_BYTES / 1024,
    paths: paths.join(", ")
  })
}
