import type { TaskCallbackResult } from "#shared/records/chat/index.ts"

/** As the service lists it. */
interface ListedSkill {
  readonly skillId: string
  readonly isEnabled: boolean
}

/** What an answer asks for, and what the user has said to it. */
export interface RequestedSkills<Skill extends ListedSkill = ListedSkill> {
  readonly requestedSkillIds: readonly string[]
  /** An id that the service does not list has no entry. */
  readonly skillByRequestedId: ReadonlyMap<string, Skill>
  readonly enabledRequestedSkillIds: ReadonlySet<string>
  readonly skippedRequestedSkillIds: ReadonlySet<string>
}

/** What the answer goes on with. Both lists have the order of the request. */
export interface EnableSkillResumeResult {
  readonly enabledSkillIds: readonly string[]
  readonly deniedSkillIds: readonly string[]
}

export type EnableSkillAutoResumePlan =
  | { readonly type: "idle" }
  | {
      readonly type: "submit"
      readonly result: EnableSkillResumeResult
      /** The answer has asked for nothing at all. */
      readonly shouldLogEmptyRequest: boolean
    }

export type EnableSkillCardStatus =
  | "error"
  | "enabled"
  | "skipped"
  | "waiting"
  | "unavailable"
  | "enable_failed"
  | "enable_required"

/** Switched on here, or anywhere else before. */
export const isRequestedSkillEnabled = (
  { enabledRequestedSkillIds, skillByRequestedId }: Omit<RequestedSkills, "requestedSkillIds">,
  id: string
): boolean => enabledRequestedSkillIds.has(id) || (skillByRequestedId.get(id)?.isEnabled ?? false)

/** Null while the user has not decided about each skill. */
export function getEnableSkillResumeResult(
  request: RequestedSkills
): EnableSkillResumeResult | null {
  const { requestedSkillIds, skippedRequestedSkillIds } = request
  const isEnabled = (id: string): boolean => isRequestedSkillEnabled(request, id)
  const enabledSkillIds = requestedSkillIds.filter(isEnabled)
  const deniedSkillIds = requestedSkillIds.filter(
    (id) => !isEnabled(id) && skippedRequestedSkillIds.has(id)
  )
  const isDecided = enabledSkillIds.length + deniedSkillIds.length === requestedSkillIds.length
  return isDecided ? { enabledSkillIds, deniedSkillIds } : null
}

/** Whether the answer can go on by itself now. */
export function getEnableSkillAutoResumePlan({
  hasSubmittedResume,
  isGenerating,
  isReadOnly,
  isSkillQueryReady,
  part,
  ...request
}: RequestedSkills & {
  readonly hasSubmittedResume: boolean
  readonly isGenerating: boolean
  readonly isReadOnly: boolean
  readonly isSkillQueryReady: boolean
  readonly part: { readonly result: TaskCallbackResult }
}): EnableSkillAutoResumePlan {
  if (part.result.status !== "pending" || hasSubmittedResume || isGenerating || isReadOnly) {
    return { type: "idle" }
  }
  if (request.requestedSkillIds.length === 0) {
    const result = { enabledSkillIds: [], deniedSkillIds: [] }
    return { type: "submit", result, shouldLogEmptyRequest: true }
  }
  const result = isSkillQueryReady ? getEnableSkillResumeResult(request) : null
  return result ? { type: "submit", result, shouldLogEmptyRequest: false } : { type: "idle" }
}

/** How one of the skills stands. The first that holds counts. */
export function getEnableSkillCardStatus(skill: {
  readonly isSubmittedMalformed: boolean
  readonly isEnabled: boolean
  readonly isSkipped: boolean
  readonly isSkillQueryReady: boolean
  readonly isUnavailable: boolean
  readonly hasEnableError: boolean
  /** It is being switched on. */
  readonly isPending: boolean
}): EnableSkillCardStatus {
  if (skill.isSubmittedMalformed) return "error"
  if (skill.isEnabled) return "enabled"
  if (skill.isSkipped) return "skipped"
  if (!skill.isSkillQueryReady) return "waiting"
  if (skill.isUnavailable) return "unavailable"
  if (skill.hasEnableError) return "enable_failed"
  return skill.isPending ? "waiting" : "enable_required"
}
