/** The file at the top of each skill that holds its name, description and instructions. */
export const SKILL_ENTRY_FILE_PATH = "SKILL.md"

/** By their paths, the texts of the files beside SKILL.md. */
export type SkillAssets = Readonly<Record<string, string>>

/** What people write of a skill. */
export interface SkillFormValues {
  readonly title: string
  readonly description: string
  /** In YAML, what the front matter of SKILL.md says besides, as it was imported. */
  readonly otherFields?: string | undefined
  /** Markdown: SKILL.md without its front matter. */
  readonly body: string
  readonly assets: SkillAssets
}

export const emptySkill: SkillFormValues = { title: "", description: "", body: "", assets: {} }

/** All files of a skill by their paths. SKILL.md is there without its front matter. */
export const getSkillEditorFilesRecord = ({
  body,
  assets
}: Pick<SkillFormValues, "body" | "assets">): SkillAssets => ({
  [SKILL_ENTRY_FILE_PATH]: body,
  ...assets
})

export function getSkillEditorFormValuesFromFiles(
  files: SkillAssets,
  { title, description }: Pick<SkillFormValues, "title" | "description">
): SkillFormValues {
  const { [SKILL_ENTRY_FILE_PATH]: body = "", ...assets } = files
  return { title, description, body, assets }
}

/** Whether two skills say the same. */
export function areSkillValuesEqual(a: SkillFormValues, b: SkillFormValues): boolean {
  const paths = Object.keys(a.assets)
  return (
    a.title === b.title &&
    a.description === b.description &&
    (a.otherFields ?? "") === (b.otherFields ?? "") &&
    a.body === b.body &&
    paths.length === Object.keys(b.assets).length &&
    paths.every((path) => a.assets[path] === b.assets[path])
  )
}
