/*
 * Deletes a skill after the user has confirmed it, and takes it off the list before the service
 * has answered. `onMutate` hands the removed skill and its place on to `onError`, which puts it
 * back there.
 */
import { useMutation } from "@tanstack/react-query"
import { useCallback } from "react"
import type { Skill } from "#shared/service/skills.ts"
import { toast, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { readShownSkills, readSkillsAgain, showSkills } from "./skillsCache.ts"

/** Asks first. */
export function useDeleteSkill(onDeleted?: () => void): (skill: Skill) => void {
  const t = useTranslations("Skills.overview.delete")
  const { confirm } = useSivoConfirmDialog()
  const { mutateAsync } = useMutation(
    procedureUtils.skills.delete.mutationOptions({
      onMutate({ skillId }) {
        const skills = readShownSkills()
        // It is -1 for a skill that isn't shown. `skills[index]` is then undefined, and `onError`
        // stops after its toast.
        const index = skills.findIndex((skill) => skill.skillId === skillId)
        showSkills((skills) => skills.filter((skill) => skill.skillId !== skillId))
        return { skill: skills[index], index }
      },
      onError(_error, { skillId }, removed) {
        toast.error(t("error"))
        if (!removed?.skill) return
        const { skill, index } = removed
        // The list may have been read again meanwhile, so a skill that is there already isn't
        // added twice. Otherwise b, taken from a, b, c at index 1, goes back between a and c.
        showSkills((skills) =>
          skills.some((other) => other.skillId === skillId)
            ? [...skills]
            : skills.toSpliced(index, 0, skill)
        )
      },
      onSettled: readSkillsAgain
    }),
    queryClient
  )
  return useCallback(
    ({ skillId, title }) =>
      confirm({
        title: t("confirm_title", { title }),
        description: t("confirm_description", { title }),
        confirm: {
          label: t("confirm"),
          isDestructive: true,
          async onClick() {
            try {
              await mutateAsync({ skillId })
            } catch {
              // `onError` has told the user already, and `onDeleted` must not run.
              return
            }
            onDeleted?.()
          }
        }
      }),
    [confirm, mutateAsync, onDeleted, t]
  )
}
