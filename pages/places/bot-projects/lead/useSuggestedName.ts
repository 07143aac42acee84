import { useMemo } from "react"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { projectNameOf, useSettledValue } from "../../../bots/projects/index.ts"
import { createLeadWords } from "./createLeadWords.ts"
import { leadNameFor, type LeadPreview } from "./leadNameFor.ts"
import type { SuggestedName } from "./suggestedName.ts"

/** A name that changes with each letter would be in the way of whoever writes. */
const SETTLE_MS = 600

export interface SuggestedLead {
  readonly suggested: SuggestedName
  readonly preview: LeadPreview | null
}

/** What the sentence says of the project, once its writer pauses. `text` is room text, `words` what can be read of it. */
export function useSuggestedName(text: string, words: string): SuggestedLead {
  const t = useTranslations("Bots.new_project")
  const locale = useLocale()
  const leadWords = useMemo(() => createLeadWords(locale, t), [locale, t])
  const settled = useSettledValue(words === "" ? null : words, SETTLE_MS)
  const preview = useMemo(
    () => (settled === null ? null : leadNameFor(settled, projectNameOf(settled), leadWords)),
    [settled, leadWords]
  )
  const name = preview?.name === leadWords.defaultName ? null : (preview?.name ?? null)
  if (text === "") return { suggested: { kind: "idle" }, preview: null }
  if (settled === null) return { suggested: { kind: "waiting" }, preview: null }
  return {
    suggested: settled === words ? { kind: "named", name } : { kind: "naming", previous: name },
    preview
  }
}
