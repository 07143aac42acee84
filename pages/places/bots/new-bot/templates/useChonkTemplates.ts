import { useMemo } from "react"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  TEMPLATE_IDS,
  TEMPLATE_SHAPES,
  type ChonkTemplate,
  type TemplateId
} from "./chonkTemplates.ts"

interface TemplateTexts extends Pick<ChonkTemplate, "title" | "role" | "name" | "sentence"> {
  readonly fields: Readonly<
    Record<string, { readonly label: string; readonly value?: string; readonly example?: string }>
  >
}

/** The deck, in the page's language. */
export function useChonkTemplates(): readonly ChonkTemplate[] {
  const t = useTranslations("Bots.templates")
  return useMemo(
    () =>
      TEMPLATE_IDS.map((id) => {
        // The blanks of a sentence are filled by people: it is needed as it is written.
        const texts = t.raw(id as Parameters<typeof t.raw>[0]) as TemplateTexts
        const { title, role, name, sentence, fields } = texts
        const shape = TEMPLATE_SHAPES[id]
        return {
          id,
          title,
          role,
          name,
          sentence,
          look: shape.look,
          fields: shape.fields.map((field) => {
            const { label, value = "", example = value } = fields[field]!
            return { id: field, label, value, placeholder: example }
          })
        }
      }),
    [t]
  )
}

export const chonkTemplateById = (
  id: TemplateId,
  templates: readonly ChonkTemplate[]
): ChonkTemplate => templates.find((template) => template.id === id)!
