/*
 * Sets the policy of a skill and shows it in the list before the service has answered. `setPolicy`
 * first looks for a conflict of names and then runs the mutation, whose handlers change the list,
 * undo that on a refusal and tell the user.
 */
import { useMutation } from "@tanstack/react-query"
import {
  DREVO_SKILL_ENABLE_STATE,
  type SkillEnableState
} from "#shared/records/skills/enableState.ts"
import type { Skill } from "#shared/service/skills.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { updateSkillEnablePolicy } from "./enablePolicy.ts"
import { getEnabledSkillNameConflict } from "./skillNames.ts"
import { readShownSkills, readSkillsAgain, showSkill } from "./skillsCache.ts"

/** Decides for the whole workspace whether a skill is on. */
export function useSetSkillEnablePolicy(): {
  readonly isSaving: boolean
  /** Whether the service has taken it. Otherwise the user has been told why not. */
  readonly setPolicy: (skill: Skill, enablePolicy: SkillEnableState) => Promise<boolean>
} {
  const t = useTranslations("Skills.overview")
  const { mutateAsync, isPending } = useMutation(
    procedureUtils.skills.setEnablePolicy.mutationOptions({
      onMutate({ skillId, enableState: enablePolicy }) {
        // Read before the change is shown, since `onError` puts this very skill back. Undefined if
        // the list doesn't hold it, and then nothing is restored.
        const before = readShownSkills().find((skill) => skill.skillId === skillId)
        showSkill(skillId, (skill) => updateSkillEnablePolicy({ enablePolicy, skill, skillId }))
        return before
      },
      onError(_error, { skillId }, before) {
        toast.error(t("policy.error"))
        if (before) showSkill(skillId, () => before)
      },
      onSettled: readSkillsAgain
    }),
    queryClient
  )
  return {
    isSaving: isPending,
    async setPolicy(skill, enablePolicy) {
      // Only forcing a skill on is checked for a name that is taken. With other policies this is
      // `false` and no conflict is looked for.
      const conflict =
        enablePolicy === DREVO_SKILL_ENABLE_STATE.ForcedOn &&
        getEnabledSkillNameConflict({ candidateSkill: skill, skills: readShownSkills() })
      if (conflict) {
        toast.error(t("toggle.duplicate_name_error", { title: conflict.title }))
        return false
      }
      try {
        await mutateAsync({ skillId: skill.skillId, enableState: enablePolicy })
        return true
      } catch {
        // The toast has come from `onError`. The caller learns here that it shouldn't go on as if
        // the policy were saved.
        return false
      }
    }
  }
}
