import { keepForAccount } from "../../../service/account-change/index.ts"
import type { SkillFormValues } from "../files/SkillFormValues.ts"

export interface SkillImportDraft {
  /** Another one for each import. */
  readonly key: number
  readonly values: SkillFormValues
}

let draft: SkillImportDraft | undefined
// Begins with the time: what is unsaved outlives the page, and keeps its key.
let lastKey = Date.now()

/** Hands what was imported to the page that makes a skill of it. */
export function setSkillImportDraft(values: SkillFormValues): void {
  draft = { key: ++lastKey, values }
}

export const readSkillImportDraft = (): SkillImportDraft | undefined => draft

export function clearSkillImportDraft(): void {
  draft = undefined
}

keepForAccount({ reset: clearSkillImportDraft })
