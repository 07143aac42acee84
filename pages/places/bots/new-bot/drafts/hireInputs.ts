import { hashText } from "#shared/helpers/values/hashText.ts"
import type { HireInput } from "#shared/service/bots/kivets.ts"
import type { KivetLook } from "../../../../bots/faces/index.ts"
import type { ChonkTemplate } from "../templates/chonkTemplates.ts"
import type { NewKivetDraft } from "./newKivetDraft.ts"
import { jobOfTemplate, type TemplateDraft } from "./templateDraft.ts"

/** What the service gets of a draft. */
export type HireWords = Pick<NewKivetDraft, "name" | "role" | "assignment" | "updateCadence">

export function inputOf(
  { name, role, assignment, updateCadence }: HireWords,
  idempotencyKey: string,
  look?: KivetLook | null
): HireInput {
  const cadence = updateCadence.trim()
  return {
    name: name.trim(),
    role: role.trim(),
    assignment: assignment.trim(),
    ...(cadence !== "" && { updateCadence: cadence }),
    ...(look && { look: { ...look } }),
    idempotencyKey
  }
}

export const wordsOfTemplate = (template: ChonkTemplate, draft: TemplateDraft): HireWords => ({
  name: draft.name,
  role: template.role,
  assignment: jobOfTemplate(template, draft),
  updateCadence: draft.updateCadence
})

export const toTemplateInput = (
  template: ChonkTemplate,
  draft: TemplateDraft,
  idempotencyKey: string,
  look: KivetLook | null
): HireInput => inputOf(wordsOfTemplate(template, draft), idempotencyKey, look)

/**
 * The same for the same words, also after a restart: whoever tries again gets the bot that is there by now. With
 * other words it is another bot.
 */
export const hireKeyOf = (faceKey: string, words: HireWords): string => {
  const { idempotencyKey: _, ...input } = inputOf(words, "")
  return `${faceKey} ${hashText(JSON.stringify(input))}`
}
