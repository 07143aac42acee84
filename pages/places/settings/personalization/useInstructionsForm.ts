import { useSuspenseQuery } from "@tanstack/react-query"
import { useEffect, useState } from "react"
import type { PersonalizationInstructions } from "#shared/service/personalization.ts"
import { PageStore, usePageStore } from "../../../service/account-change/index.ts"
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

interface UnsavedInstructions {
  readonly formData: InstructionsFormData
  readonly hasFailed: boolean
}

/** What the service does not have yet. It outlives the dialog, which would lose it with a failed save. */
const unsaved = new PageStore<UnsavedInstructions | null>(null)

async function saveInstructions(next: PersonalizationInstructions): Promise<void> {
  const sent = unsaved.get()
  const settle = (left: UnsavedInstructions | null): void => {
    // Somebody has written on since.
    if (unsaved.get() === sent) unsaved.set(left)
  }
  try {
    await apiWithoutReact.personalization.saveInstructions.mutate(next)
  } catch (error) {
    settle(sent && { ...sent, hasFailed: true })
    throw error
  }
  settle(null)
}

/** The user's own instructions. What is changed is saved by itself. */
export function useInstructionsForm() {
  const { data: saved } = useSuspenseQuery(instructions.queryOptions())
  const changed = usePageStore(unsaved)
  const formData =
    changed?.formData ?? mapInstructionsToFormData({ type: "global", instructions: saved })
  const save = useSaveSetting<PersonalizationInstructions, PersonalizationInstructions>({
    queryKey: instructions.queryKey(),
    save: saveInstructions,
    apply: (_, next) => next
  })
  const [saving] = useState(() => new DelayedSave(save, SAVE_DELAY_MS))

  const change = (fields: Partial<InstructionsFormData>) => {
    const next = { ...formData, ...fields }
    unsaved.set({ formData: next, hasFailed: false })
    saving.later(mapFormDataToInstructions(next))
  }
  const [tryAgain] = useState(() => () => {
    const left = unsaved.get()
    if (left?.hasFailed) save(mapFormDataToInstructions(left.formData))
  })
  useEffect(() => {
    tryAgain()
    // Whoever leaves the section or closes the dialog loses nothing.
    return saving.now
  }, [saving, tryAgain])
  return { formData, change, saveNow: saving.now, hasFailed: changed?.hasFailed === true, tryAgain }
}
