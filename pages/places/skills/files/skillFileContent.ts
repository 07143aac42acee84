import { stringify } from "yaml"
import {
  splitFrontMatter,
  type FrontMatterSplit
} from "#shared/helpers/front-matter/splitFrontMatter.ts"
import type { SkillFormValues } from "./SkillFormValues.ts"

/** SKILL.md as a record. */
export interface SkillFileContent {
  readonly name: string
  readonly description: string
  /** In YAML. */
  readonly otherFields?: string | undefined
  /** Markdown. */
  readonly content: string
}

/** The text of SKILL.md. */
export function stringifySkill(skill: SkillFileContent): string {
  const { name, description, otherFields = "", content } = skill
  // Other programs read the front matter line by line, so long values stay on theirs.
  const fields = stringify({ name, description }, { lineWidth: 0 })
  return `---\n${fields}${otherFields}---\n\n${content}`
}

export const stringifySkillFromValues = ({
  title,
  description,
  otherFields,
  body
}: Omit<SkillFormValues, "assets">): string =>
  stringifySkill({ name: title, description, otherFields, content: body })

/** Reads the text of SKILL.md. Throws when it says no name. */
export function parseSkillFileContent(text: string): Omit<SkillFormValues, "assets"> {
  const frontMatter = splitFrontMatter(text)
  const { fields, body } = frontMatter
  const title = toText(fields["name"])
  if (!title) throw new Error("SKILL.md has no name.")
  const otherFields = readOtherFields(frontMatter)
  return {
    title,
    description: toText(fields["description"]),
    ...(otherFields.trim() && { otherFields }),
    // The empty line below the front matter belongs to neither.
    body: body.replace(/^\n/, "")
  }
}

function readOtherFields({ fields, source }: FrontMatterSplit): string {
  const others = source.replace(NAME_OR_DESCRIPTION, "")
  if (others !== source) return others
  // YAML may stand in braces too, or be indented as a whole.
  const { name: _, description: __, ...rest } = fields
  return Object.keys(rest).length > 0 ? stringify(rest, { lineWidth: 0 }) : ""
}

/** With the indented lines that go on with it. */
const NAME_OR_DESCRIPTION = /^(["']?)(?:name|description)\1[^\S\n]*:.*\n(?:(?:[^\S\n].*)?\n)*/gm

/** A name such as 2026 is a number to YAML. */
const toText = (value: unknown): string =>
  typeof value === "string" || typeof value === "number" ? String(value).trim() : ""
