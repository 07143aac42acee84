import { normalizeSkillName } from "#shared/records/skills/normalizeSkillName.ts"

export type SkillExportFormat = "zip" | "md" | "pdf"

/** In characters. The longest letters take four bytes, and file systems take 255 of them. */
const LONGEST_NAME = 60

/** A folder's name that every system takes, such as "weekly-minutes". */
export function normalizeSkillZipRootDirectory(skillName: string): string {
  // By characters: half of a letter would be a broken one.
  const short = Array.from(normalizeSkillName(skillName)).slice(0, LONGEST_NAME).join("")
  return short.replace(/-$/, "") || "skill"
}

export const getSkillExportFileName = (skillName: string, format: SkillExportFormat): string =>
  `${normalizeSkillZipRootDirectory(skillName)}.${format}`
