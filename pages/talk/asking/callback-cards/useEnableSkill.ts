/*
 * Turns a callback that asks for skills into the state of a card, and resumes the answer without a
 * further click once the plan says submit. Choices live in a store outside the component, keyed by
 * message and callback; together with the skill list they make the plan, and an effect acts on it.
 * A resume that fails sets a flag that holds the effect back until the user chooses or tries
 * again.
 */
import { useMutation, useQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { captureException, captureMessage } from "../../../base/telemetry/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useMessageContext } from "../../message-model/index.ts"
import { createKeptChoices } from "../createKeptChoices.ts"
import type { EnableSkillCardProps } from "./EnableSkillCard.tsx"
import {
  getEnableSkillAutoResumePlan,
  getEnableSkillCardStatus,
  isRequestedSkillEnabled,
  type EnableSkillResumeResult
} from "./enableSkillPlan.ts"
import { readEnableSkillInput, readEnableSkillResult } from "./readEnableSkillCallback.ts"
import { useTaskCallbackResume } from "./useTaskCallbackResume.ts"

type Choice = "enabling" | "enabled" | "failed" | "skipped"

interface SkillChoices {
  /** By requested id. */
  readonly choices: Readonly<Record<string, Choice>>
  readonly hasSubmittedResume: boolean
  /** Nothing goes out by itself again until the user has done something. */
  readonly hasFailedResume: boolean
}

const kept = createKeptChoices<SkillChoices>({
  choices: {},
  hasSubmittedResume: false,
  hasFailedResume: false
})

export interface EnableSkillState extends EnableSkillCardProps {
  /** The user can still say something. */
  readonly isOpen: boolean
}

/** The skills that an answer asks for. It goes on as soon as the user has decided about each. */
export function useEnableSkill(part: ChunkOf<"task_callback">): EnableSkillState {
  const { callbackId, callbackName, input, result } = part
  const place = useMessageContext()
  // Another version of the message gives another key, so choices made for the earlier one do not
  // carry over.
  const question = JSON.stringify([place?.id, place?.version, callbackId])
  const { choices, hasSubmittedResume, hasFailedResume } = kept.useChoices(question)
  const { requestedSkillIds, reason } = readEnableSkillInput(input)
  const { isGenerating, isOffline, isReadOnly, onTaskCallbackResume, forgetUnsentAnswers } =
    useTaskCallbackResume()

  const isPending = result.status === "pending"
  const skillsRead = useQuery(
    procedureUtils.skills.list.queryOptions(undefined, {
      enabled: requestedSkillIds.length > 0,
      // An older answer could say of a skill that it is on, when it is not any more.
      staleTime: isPending ? 0 : Infinity
    }),
    queryClient
  )
  // While the callback is pending, a cached list is not enough: it has to be fetched after mount.
  // Once answered, cached data will do.
  const isSkillQueryReady = skillsRead.isSuccess && (!isPending || skillsRead.isFetchedAfterMount)
  const skillById = new Map(skillsRead.data?.data.map((skill) => [skill.skillId, skill]))
  const having = (choice: Choice): ReadonlySet<string> =>
    new Set(requestedSkillIds.filter((id) => choices[id] === choice))

  const submitted = result.status === "submitted" ? readEnableSkillResult(result.value) : null
  // After submission the sets come from the result, not from the kept choices, which may be gone
  // by then. The map is left empty so that a skill's present state does not colour an old answer.
  const request = {
    requestedSkillIds,
    skillByRequestedId: isPending ? skillById : new Map(),
    enabledRequestedSkillIds: submitted ? new Set(submitted.enabledSkillIds) : having("enabled"),
    skippedRequestedSkillIds: submitted ? new Set(submitted.deniedSkillIds) : having("skipped")
  }
  const plan = getEnableSkillAutoResumePlan({
    ...request,
    hasSubmittedResume,
    isGenerating,
    isReadOnly,
    isSkillQueryReady,
    part
  })

  const submitResume = async (result: EnableSkillResumeResult): Promise<boolean> => {
    // Set before the first await, so that a second `goOn` finds it and sends nothing.
    kept.change(question, { hasSubmittedResume: true, hasFailedResume: false })
    let isTaken = false
    try {
      isTaken = await onTaskCallbackResume({ callbackId, callbackName, result })
      return isTaken
    } finally {
      // Reached after a throw too, with `isTaken` still false, so a rejected resume counts as
      // failed just like one that was not taken.
      if (isTaken) kept.drop(question)
      else kept.change(question, { hasSubmittedResume: false, hasFailedResume: true })
    }
  }
  const goOn = useSivoStableCallback(() => {
    // Asks the store and not the rendered value, which may be older than a submission that has
    // just begun.
    if (plan.type !== "submit" || kept.get(question).hasSubmittedResume) return
    if (plan.shouldLogEmptyRequest) {
      captureMessage("An answer asked for skills, but named none", { level: "warning" })
    }
    void submitResume(plan.result).catch(captureException)
  })
  // Without the flag, a failed resume could fall due again at once and be sent over and over.
  const isDue = plan.type === "submit" && !hasFailedResume
  useEffect(() => {
    if (isDue) goOn()
  }, [isDue, goOn])

  const { mutateAsync: setEnabled } = useMutation(
    procedureUtils.skills.setEnabled.mutationOptions(),
    queryClient
  )
  const choose = (id: string, choice: Choice): void => {
    forgetUnsentAnswers()
    // Spreads what the store holds now, because `enable` calls this after an await. If B is
    // skipped while A is still enabling, the outcome for A leaves B skipped.
    kept.change(question, {
      choices: { ...kept.get(question).choices, [id]: choice },
      hasFailedResume: false
    })
  }
  const enable = async (requestedId: string): Promise<void> => {
    const skill = skillById.get(requestedId)
    // A second click while the first is under way does nothing. After "failed" the skill may be
    // tried again.
    if (!skill || kept.get(question).choices[requestedId] === "enabling") return
    choose(requestedId, "enabling")
    try {
      await setEnabled({ skillId: skill.skillId, isEnabled: true })
      choose(requestedId, "enabled")
      void queryClient.invalidateQueries(procedureUtils.skills.list.queryFilter())
    } catch {
      choose(requestedId, "failed")
    }
  }

  return {
    reason,
    isOpen: isPending && !isReadOnly,
    skills: requestedSkillIds.map((id) => ({
      id,
      title: skillById.get(id)?.title,
      description: skillById.get(id)?.description,
      status: getEnableSkillCardStatus({
        isSubmittedMalformed: result.status === "submitted" && !submitted,
        isEnabled: isRequestedSkillEnabled(request, id),
        isSkipped: request.skippedRequestedSkillIds.has(id),
        isSkillQueryReady,
        isUnavailable: !skillById.has(id),
        hasEnableError: choices[id] === "failed",
        isPending: choices[id] === "enabling"
      })
    })),
    trouble: skillsRead.isError
      ? "skills_not_loaded"
      : !hasFailedResume
        ? null
        : isOffline
          ? "offline"
          : "not_sent",
    onEnable: (id) => void enable(id),
    onSkip: (id) => choose(id, "skipped"),
    // Clearing the flag is enough to send: if the plan still says submit, `isDue` turns true and
    // the effect runs.
    onTryAgain: () => {
      if (skillsRead.isError) void skillsRead.refetch()
      else kept.change(question, { hasFailedResume: false })
    }
  }
}
