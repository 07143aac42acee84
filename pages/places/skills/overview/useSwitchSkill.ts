import { useMutation } from "@tanstack/react-query"
import { useCallback } from "react"
import type { Skill } from "#shared/service/skills.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { isForcedOn } from "./enablePolicy.ts"
import { getEnabledSkillNameConflict } from "./skillNames.ts"
import { readShownSkills, readSkillsAgain, showSkill } from "./skillsCache.ts"

const { setEnabled } = procedureUtils.skills
const mutationKey = setEnabled.mutationKey()

/** One skill, for as long as any of its switches is on its way. */
interface Switching {
  readonly skillId: string
  /** What the service has taken last. Undefined for a skill that the page does not show. */
  isEnabled: boolean | undefined
}

/** Switches a skill on or off, for the user alone. */
export function useSwitchSkill(): (skill: Skill, isEnabled: boolean) => void {
  const t = useTranslations("Skills.overview.toggle")
  const { mutate } = useMutation(
    setEnabled.mutationOptions({
      // One after the other, so that the last press holds.
      scope: { id: "skill switches" },
      onMutate({ skillId, isEnabled }): Switching {
        const shown = readShownSkills().find((skill) => skill.skillId === skillId)
        const [switching = { skillId, isEnabled: shown?.isEnabled }] = findSwitchings(skillId)
        showSkill(skillId, (skill) => ({ ...skill, isEnabled }))
        return switching
      },
      onSuccess(_answer, { isEnabled }, switching) {
        switching.isEnabled = isEnabled
      },
      onError(_error, { skillId }, switching) {
        toast.error(t("error"))
        const isLast = findSwitchings(skillId).length === 1
        const { isEnabled } = switching ?? {}
        if (isLast && isEnabled !== undefined)
          showSkill(skillId, (skill) => ({ ...skill, isEnabled }))
      },
      onSettled: readSkillsAgain
    }),
    queryClient
  )
  return useCallback(
    (skill, isEnabled) => {
      if (!isEnabled && isForcedOn(skill)) return
      const conflict =
        isEnabled &&
        getEnabledSkillNameConflict({ candidateSkill: skill, skills: readShownSkills() })
      if (conflict) toast.error(t("duplicate_name_error", { title: conflict.title }))
      else mutate({ skillId: skill.skillId, isEnabled })
    },
    [mutate, t]
  )
}

const findSwitchings = (skillId: string): Switching[] =>
  queryClient
    .getMutationCache()
    .findAll({ mutationKey, status: "pending" })
    .flatMap(({ state }) => (state.context as Switching | undefined) ?? [])
    .filter((switching) => switching.skillId === skillId)
