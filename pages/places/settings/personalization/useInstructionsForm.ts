import { useSuspenseQuery } from "@tanstack/react-query"
import { useEffect, useState } from "react"
import type { PersonalizationInstructions } from "#shared/service/personalization.ts"
import { apiWithoutReact, procedureUtils } from "../../../service/query/index.ts"
import { useSaveSetting } from "../rows/useSaveSetting.ts"
import { DelayedSave } from "./DelayedSave.ts"
import {
  mapFormDataToInstructions,
  mapInstructionsToFormData,
  type InstructionsFormData
} from "./instructionsForm.ts"

const { instructions } = procedureUtils.personalization

/** So long after the last letter the text is saved. */
const SAVE_DELAY_MS = 1000

/** The user's own instructions. What is changed is saved by itself. */
export function useInstructionsForm() {
  const { data: saved } = useSuspenseQuery(instructions.queryOptions())
  // From the first change on the form is ahead of what is saved.
  const [changed, setChanged] = useState<InstructionsFormData | null>(null)
  const formData = changed ?? mapInstructionsToFormData({ type: "global", instructions: saved })
  const save = useSaveSetting<PersonalizationInstructions, PersonalizationInstructions>({
    queryKey: instructions.queryKey(),
    save: (next) => apiWithoutReact.personalization.saveInstructions.mutate(next),
    apply: (_, next) => next
  })
  const [saving] = useState(() => new DelayedSave(save, SAVE_DELAY_MS))
  // Whoever leaves the section or closes the dialog loses nothing.
  useEffect(() => saving.now, [saving])

  const change = (fields: Partial<InstructionsFormData>) => {
    const next = { ...formData, ...fields }
    setChanged(next)
    saving.later(mapFormDataToInstructions(next))
  }
  return { formData, change, saveNow: saving.now }
}
