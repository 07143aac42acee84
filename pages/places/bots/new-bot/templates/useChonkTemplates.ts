/*
 * Turns the template ids and their shapes into cards with translated text. The hook sends each id
 * through one builder that reads the messages stored under that id, and it builds the list again
 * only when the translator changes. A lookup then finds one card by its id in such a list.
 */
import { useMemo } from "react"
import { useTranslations, withoutIsolation } from "../../../../base/i18n/index.ts"
import {
  TEMPLATE_IDS,
  TEMPLATE_SHAPES,
  type ChonkTemplate,
  type TemplateId
} from "./chonkTemplates.ts"
import { blanksOf } from "./sentenceParts.ts"

/** The deck, in the page's language. */
export function useChonkTemplates(): readonly ChonkTemplate[] {
  const t = useTranslations("Bots.templates")
  return useMemo(() => TEMPLATE_IDS.map((id) => templateOf(id, t)), [t])
}

function templateOf(
  id: TemplateId,
  t: ReturnType<typeof useTranslations<"Bots.templates">>
): ChonkTemplate {
  const { fields, look } = TEMPLATE_SHAPES[id]
  return {
    id,
    title: t(`${id}.title`),
    role: t(`${id}.role`),
    name: t(`${id}.name`),
    sentence: withoutIsolation(t(`${id}.sentence`, blanksOf(["name", ...fields]))),
    look,
    fields: fields.map((field) => {
      const textOf = (kind: "label" | "value" | "example"): string | null => {
        const key = `${id}.fields.${field}.${kind}` as Parameters<typeof t>[0]
        // Asks whether the message exists first, because value and example are optional and their
        // absence has to come out as null.
        return t.has(key) ? t(key) : null
      }
      const value = textOf("value") ?? ""
      // Without an example the value is the placeholder, and without either it is an empty string.
      // The label has no fallback, so the messages need one for each field.
      return { id: field, label: textOf("label")!, value, placeholder: textOf("example") ?? value }
    })
  }
}

export const chonkTemplateById = (
  id: TemplateId,
  templates: readonly ChonkTemplate[]
): ChonkTemplate => templates.find((template) => template.id === id)!
