import { isObject } from "#shared/records/tool-calls/index.ts"
import type { EnableSkillResumeResult } from "./enableSkillPlan.ts"
import { readTexts } from "./readTexts.ts"

/** What a model asks for: each skill once, and why it wants them. */
export function readEnableSkillInput({ skillIds, reason }: Readonly<Record<string, unknown>>): {
  readonly requestedSkillIds: readonly string[]
  readonly reason: string
} {
  return {
    requestedSkillIds: [...new Set(readTexts(skillIds))],
    reason: typeof reason === "string" ? reason.trim() : ""
  }
}

/** What an answer has gone on with; null when it is nothing of the kind. */
export function readEnableSkillResult(value: unknown): EnableSkillResumeResult | null {
  if (!isObject(value)) return null
  const { enabledSkillIds, deniedSkillIds } = value
  if (!Array.isArray(enabledSkillIds) || !Array.isArray(deniedSkillIds)) return null
  return {
    enabledSkillIds: readTexts(enabledSkillIds),
    deniedSkillIds: readTexts(deniedSkillIds)
  }
}
