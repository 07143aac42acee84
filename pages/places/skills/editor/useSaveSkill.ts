/*
 * A hook that creates or updates a skill, puts the answer into the query cache and then tells the
 * caller. An update names the version that it changes, so that the service can refuse it once a
 * newer one is there. That conflict opens a dialog, and agreeing to it goes through the same
 * saving with the current version. The promise of `save` resolves after a refusal too, so only
 * `onSaved` tells of success.
 */
import { useMutation } from "@tanstack/react-query"
import type { SkillWithText } from "#shared/service/skills.ts"
import { toast, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  extractProcedureErrorDetails,
  procedureUtils,
  queryClient
} from "../../../service/query/index.ts"
import type { SkillFormValues } from "../files/SkillFormValues.ts"
import { skillRead, skillsListRead } from "../reads.ts"

export interface SkillToSave {
  /** Null for a new skill. */
  readonly skillId: string | null
  readonly values: SkillFormValues
  /** The saved version that the values change. */
  readonly version: number
}

export interface SkillSaving {
  readonly isSaving: boolean
  readonly save: (skill: SkillToSave) => Promise<void>
}

/** Saves a skill, and asks before it takes the place of what somebody else has saved meanwhile. */
export function useSaveSkill(
  onSaved: (skill: SkillWithText, values: SkillFormValues) => void
): SkillSaving {
  const t = useTranslations("Skills.editor")
  const { confirm } = useSivoConfirmDialog()
  const { skills } = procedureUtils
  const create = useMutation(skills.create.mutationOptions(), queryClient)
  const update = useMutation(skills.update.mutationOptions(), queryClient)

  const save = async ({ skillId, values, version }: SkillToSave): Promise<void> => {
    try {
      const skill =
        skillId === null
          ? await create.mutateAsync(values)
          : await update.mutateAsync({ ...values, skillId, expectedVersion: version })
      // The cache holds the new version before `onSaved` runs, so whatever the caller draws next
      // does not begin from the old one.
      await showSaved(skill)
      onSaved(skill, values)
    } catch (error) {
      // Only an update names a version, so the failure of a new skill goes straight to the toast.
      if (skillId !== null && extractProcedureErrorDetails(error)?.code === "CONFLICT") {
        askToReplace({ skillId, values, version })
      } else toast.error(t("errors.save_failed"))
    }
  }
  const askToReplace = ({ skillId, values }: SkillToSave & { readonly skillId: string }): void =>
    confirm({
      title: t("conflict.title"),
      description: t("conflict.description"),
      confirm: {
        label: t("conflict.confirm"),
        async onClick() {
          try {
            const read = skillRead(procedureUtils, skillId)
            // The cached version is the one that was just refused, hence the `staleTime` of 0,
            // which forces a new read. Only the version is taken from it: after 1 was refused and
            // 5 is read, the same values go out expecting 5. If somebody saves in between, `save`
            // meets another conflict and asks again. It handles its own failures, so the catch
            // below is for this read.
            const { version } = await queryClient.fetchQuery({ ...read, staleTime: 0 })
            await save({ skillId, values, version })
          } catch {
            toast.error(t("errors.save_failed"))
          }
        }
      }
    })
  return { isSaving: create.isPending || update.isPending, save }
}

async function showSaved(skill: SkillWithText): Promise<void> {
  const { queryKey } = skillRead(procedureUtils, skill.skillId)
  // An answer that is on its way tells how the skill was before.
  await queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData(queryKey, skill)
  // The list is loaded again without waiting, so a slow or failing list does not hold up the save.
  void queryClient.invalidateQueries({ queryKey: skillsListRead(procedureUtils).queryKey })
}
