/*
 * Converts the instructions between the service's shape, where `custom` may be absent, and the
 * form's, where it is a string.
 */
import type { PersonalizationInstructions } from "#shared/service/personalization.ts"

type InstructionsType = PersonalizationInstructions["type"]

/** As the form holds it: a text that nobody has written is empty. */
export type InstructionsFormData = Required<PersonalizationInstructions>

const makeDefaultInstructionsFormData = (type: InstructionsType): InstructionsFormData => ({
  type,
  preset: "default",
  custom: ""
})

/**
 * Stored fields are spread last, so they win over the defaults.
 */
export const mapInstructionsToFormData = ({
  type,
  instructions
}: {
  readonly type: InstructionsType
  readonly instructions: PersonalizationInstructions
}): InstructionsFormData => ({ ...makeDefaultInstructionsFormData(type), ...instructions })

/**
 * An empty text is left out: `{ type: "global", preset: "default", custom: "" }` becomes `{ type:
 * "global", preset: "default" }`.
 */
export const mapFormDataToInstructions = ({
  custom,
  ...fields
}: InstructionsFormData): PersonalizationInstructions => ({ ...fields, ...(custom && { custom }) })
