import { characterLength } from "#shared/records/bots/texts.ts"
import type { ChonkTemplate } from "../templates/chonkTemplates.ts"
import { sentencePartsOf } from "../templates/sentenceParts.ts"
import { fits, isGoodName } from "./newKivetDraft.ts"

/** A template, as somebody fills it in. */
export interface TemplateDraft {
  /** Tells this draft from the next one of the same template. */
  readonly faceKey: string
  readonly name: string
  /** By field. */
  readonly values: Readonly<Record<string, string>>
  readonly updateCadence: string
}

/** In characters. */
export const MAX_BLANK_LENGTH = 400

/** Nobody has touched it. */
export const templateDraftOf = (
  { name, fields }: Pick<ChonkTemplate, "name" | "fields">,
  faceKey: string
): TemplateDraft => ({
  faceKey,
  name,
  values: Object.fromEntries(fields.map(({ id, value }) => [id, value])),
  updateCadence: ""
})

export const canHireTemplate = (
  { fields }: Pick<ChonkTemplate, "fields">,
  { name, values, updateCadence }: TemplateDraft
): boolean =>
  isGoodName(name) &&
  fits("updateCadence", updateCadence) &&
  fields.every(({ id }) => {
    const value = values[id]?.trim() ?? ""
    return value !== "" && characterLength(value) <= MAX_BLANK_LENGTH
  })

/** The sentence as it reads once it is filled in: that is the job. */
export const jobOfTemplate = (
  template: Pick<ChonkTemplate, "sentence" | "fields">,
  { name, values }: Pick<TemplateDraft, "name" | "values">
): string =>
  sentencePartsOf(template)
    .map((part) => {
      if (part.kind === "text") return part.text
      if (part.kind === "name") return name.trim()
      // The sentence has stops of its own.
      return (values[part.field.id] ?? "").replace(/[.\s]+$/, "").trimStart()
    })
    .join("")
