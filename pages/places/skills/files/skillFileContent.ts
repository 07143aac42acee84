import { stringify } from "yaml"
import { splitFrontMatter } from "#shared/helpers/front-matter/splitFrontMatter.ts"
import type { SkillFormValues } from "./SkillFormValues.ts"

/** SKILL.md as a record. */
export interface SkillFileContent {
  readonly name: string
  readonly description: string
  /** Markdown. */
  readonly content: string
}

/** The text of SKILL.md. */
export function stringifySkill({ name, description, content }: SkillFileContent): string {
  // Other programs read the front matter line by line, so long values stay on theirs.
  return `---\n${stringify({ name, description }, { lineWidth: 0 })}---\n\n${content}`
}

export const stringifySkillFromValues = ({
  title,
  description,
  body
}: Pick<SkillFormValues, "title" | "description" | "body">): string =>
  stringifySkill({ name: title, description, content: body })

/** Reads the text of SKILL.md. Throws when it says no name. */
export function parseSkillFileContent(text: string): Omit<SkillFormValues, "assets"> {
  const { fields, body } = splitFrontMatter(text)
  const title = toText(fields["name"])
  if (!title) throw new Error("SKILL.md has no name.")
  return {
    title,
    description: toText(fields["description"]),
    // The empty line below the front matter belongs to neither.
    body: body.replace(/^\n/, "")
  }
}

/** A name such as 2026 is a number to YAML. */
const toText = (value: unknown): string =>
  typeof value === "string" || typeof value === "number" ? String(value).trim() : ""
