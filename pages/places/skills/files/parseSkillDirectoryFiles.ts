import { MAX_SKILL_ASSET_BYTES } from "#shared/records/skills/limits.ts"
import { validateNormalizedRelativePath } from "#shared/records/skills/validateNormalizedRelativePath.ts"
import { decodeText } from "./decodeText.ts"
import { sortPaths } from "./getSkillEditorDirectoryFiles.ts"
import { isEditableSkillAssetName, isHiddenSkillImportPath } from "./skillAssets.ts"
import { parseSkillFileContent } from "./skillFileContent.ts"
import { SKILL_ENTRY_FILE_PATH, type SkillAssets, type SkillFormValues } from "./SkillFormValues.ts"

/** What a file input gives. */
export type PickedFile = Pick<File, "name" | "size" | "bytes"> &
  Partial<Pick<File, "webkitRelativePath">>

export interface SkillImportOptions {
  /** No limit when absent. */
  readonly maxAssetCount?: number | undefined
  readonly onMaxAssetCountExceeded?: (() => void) | undefined
  /** Hears the paths of what is no text, such as pictures, in their order. */
  readonly onFilesLeftOut?: ((paths: readonly string[]) => void) | undefined
}

/** A file is larger than it may be. Nothing of it was read. */
export class SkillFileTooLarge extends Error {
  override readonly name = "SkillFileTooLarge"
  readonly path: string
  readonly maxBytes: number

  constructor(path: string, maxBytes = MAX_SKILL_ASSET_BYTES) {
    super(`${path} is too large for a skill.`)
    this.path = path
    this.maxBytes = maxBytes
  }
}

/** SKILL.md is written in an encoding that nobody can tell for sure. */
export class SkillFileNotUtf8 extends Error {
  override readonly name = "SkillFileNotUtf8"
}

/** Reads a skill from the files of a folder that was picked. */
export async function parseSkillDirectoryFiles(
  pickedFiles: Iterable<PickedFile>,
  { maxAssetCount = Infinity, onMaxAssetCountExceeded, onFilesLeftOut }: SkillImportOptions = {}
): Promise<SkillFormValues> {
  const files = getSkillDirectoryFiles(pickedFiles)
  const entryFile = files.get(SKILL_ENTRY_FILE_PATH)
  if (!entryFile) throw new Error("Skill directory is missing SKILL.md.")
  const otherPaths = sortPaths(
    [...files.keys()].filter(
      (path) => path !== SKILL_ENTRY_FILE_PATH && !isHiddenSkillImportPath(path)
    )
  )
  const assetPaths = otherPaths.filter(isEditableSkillAssetName)
  if (assetPaths.length > maxAssetCount) onMaxAssetCountExceeded?.()
  const keptPaths = assetPaths.slice(0, maxAssetCount)
  // All sizes come first, so that a folder with one large file costs nothing.
  checkSkillFileSize(entryFile, SKILL_ENTRY_FILE_PATH)
  for (const path of keptPaths) checkSkillFileSize(files.get(path)!, path)
  const entry = await readEntry(entryFile)
  const texts = new Map(
    await Promise.all(
      keptPaths.map(async (path) => [path, await readText(files.get(path)!)] as const)
    )
  )
  const leftOut = otherPaths.filter(
    (path) => !isEditableSkillAssetName(path) || texts.get(path) === null
  )
  if (leftOut.length > 0) onFilesLeftOut?.(leftOut)
  const assets = [...texts].flatMap(([path, text]) => (text === null ? [] : [[path, text]]))
  return { ...entry, assets: Object.fromEntries(assets) as SkillAssets }
}

/** Reads the text of one SKILL.md. */
export async function parseSkillFile(file: PickedFile): Promise<SkillFormValues> {
  checkSkillFileSize(file, SKILL_ENTRY_FILE_PATH)
  return { ...(await readEntry(file)), assets: {} }
}

async function readEntry(file: PickedFile): Promise<Omit<SkillFormValues, "assets">> {
  const text = await readText(file)
  if (text === null) throw new SkillFileNotUtf8("SKILL.md is not written in UTF-8.")
  return parseSkillFileContent(text)
}

const readText = async (file: PickedFile): Promise<string | null> => decodeText(await file.bytes())

/** Name and description stand in SKILL.md beside the text that the limit is for. */
const MAX_FRONT_MATTER_BYTES = 8 * 1024

function checkSkillFileSize({ size }: PickedFile, path: string): void {
  const frontMatter = path === SKILL_ENTRY_FILE_PATH ? MAX_FRONT_MATTER_BYTES : 0
  if (size > MAX_SKILL_ASSET_BYTES + frontMatter) throw new SkillFileTooLarge(path)
}

/** The files by their paths in the skill. */
export function getSkillDirectoryFiles(
  pickedFiles: Iterable<PickedFile>
): ReadonlyMap<string, PickedFile> {
  const files = [...pickedFiles]
  const paths = stripCommonDirectoryRoot(
    files.map((file) => normalizeSkillDirectoryPath(file.webkitRelativePath || file.name))
  )
  // Where names may hold a backslash, two of them can come to be the same path.
  if (new Set(paths).size < paths.length) throw new Error(INVALID_PATH)
  return new Map(paths.map((path, index) => [path, files[index]!]))
}

const INVALID_PATH = "Skill directory includes an invalid file path."

/** The path with slashes only. Throws for one that leads elsewhere. */
export function normalizeSkillDirectoryPath(path: string): string {
  const normalized = path.replaceAll("\\", "/")
  if (!validateNormalizedRelativePath(normalized)) throw new Error(INVALID_PATH)
  return normalized
}

/** Takes off the name of the folder that was picked, in which all paths lie. */
export function stripCommonDirectoryRoot(paths: readonly string[]): readonly string[] {
  const root = paths[0]?.split("/", 1)[0]
  if (!root || !paths.every((path) => path.startsWith(`${root}/`))) return paths
  return paths.map((path) => path.slice(root.length + 1))
}
