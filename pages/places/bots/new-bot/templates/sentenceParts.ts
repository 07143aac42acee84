import type { ChonkTemplate, TemplateField } from "./chonkTemplates.ts"

export type SentencePart =
  | { readonly kind: "text"; readonly text: string }
  | { readonly kind: "name" }
  | { readonly kind: "field"; readonly field: TemplateField }

const BLANK = /\{(\w+)\}/g

/** Given to a text as its values, they leave its blanks as they are: people fill them in. */
export const blanksOf = (names: readonly string[]): Readonly<Record<string, string>> =>
  Object.fromEntries(names.map((name) => [name, `{${name}}`]))

/** A sentence and its blanks. One that nobody knows stays text, braces and all. */
export function sentencePartsOf({
  sentence,
  fields
}: Pick<ChonkTemplate, "sentence" | "fields">): readonly SentencePart[] {
  return sentence
    .split(BLANK)
    .map((piece, place): SentencePart => {
      // Every second piece is what stood in braces.
      if (place % 2 === 0) return { kind: "text", text: piece }
      if (piece === "name") return { kind: "name" }
      const field = fields.find(({ id }) => id === piece)
      return field ? { kind: "field", field } : { kind: "text", text: `{${piece}}` }
    })
    .filter((part) => part.kind !== "text" || part.text !== "")
}
