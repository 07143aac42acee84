/*
 * Packs a skill in memory: the form values become pairs of path and text below one root folder,
 * the texts become UTF-8 bytes, and these are zipped synchronously into a blob.
 */
import { strToU8, zipSync } from "fflate"
import { stringifySkillFromValues } from "../files/skillFileContent.ts"
import {
  getSkillEditorFilesRecord,
  SKILL_ENTRY_FILE_PATH,
  type SkillFormValues
} from "../files/SkillFormValues.ts"
import { normalizeSkillZipRootDirectory } from "./exportNames.ts"

export interface SkillZipEntry {
  readonly path: string
  readonly content: string
}

/** All files of a skill in one folder, which can be imported again. */
export function getSkillZipEntries(values: SkillFormValues, skillName: string): SkillZipEntry[] {
  const root = normalizeSkillZipRootDirectory(skillName)
  const files = { ...getSkillEditorFilesRecord(values) }
  // The editor's record has just the body under this path. The full text replaces it, because the
  // import takes name and description from the front matter.
  files[SKILL_ENTRY_FILE_PATH] = stringifySkillFromValues(values)
  return Object.entries(files).map(([path, content]) => ({ path: `${root}/${path}`, content }))
}

export function createSkillZipBlob(values: SkillFormValues, skillName: string): Blob {
  const entries = getSkillZipEntries(values, skillName)
  const files = Object.fromEntries(entries.map(({ path, content }) => [path, strToU8(content)]))
  return new Blob([zipSync(files)], { type: "application/zip" })
}
