/*
 * Sends the values of the skill form to the files of this machine and sorts out what can go wrong.
 * The version that comes with them decides the path: null makes a new skill, a string replaces the
 * one that was read. On a conflict with a version, save hands over to askToReplace, which reads
 * the current version and calls save again with it.
 */
import { normalizeSkillName } from "#shared/records/skills/normalizeSkillName.ts"
import type { HostSkill } from "#shared/service/code/projects.ts"
import { toast, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import type { SkillFormValues } from "../files/SkillFormValues.ts"
import { useWriteLocalSkill } from "./localSkillChanges.ts"
import type { SkillLocation } from "./localSkillPaths.ts"
import { isSkillConflict, useLocalSkillRefusalMessage } from "./useLocalSkillRefusalMessage.ts"

export interface LocalSkillToSave {
  readonly location: SkillLocation
  readonly values: SkillFormValues
  /** Null for a new skill. */
  readonly version: string | null
}

/** Writes a skill of this machine, and asks before it takes the place of what was changed meanwhile. */
export function useSaveLocalSkill(onSaved: (skill: HostSkill, values: SkillFormValues) => void) {
  const t = useTranslations("Skills")
  const { confirm } = useSivoConfirmDialog()
  const { sessionConfig } = useCodeTRPCClient()
  const toRefusal = useLocalSkillRefusalMessage()
  const { mutateAsync, isPending } = useWriteLocalSkill()

  async function save({ location, values, version }: LocalSkillToSave): Promise<void> {
    const { title, description, body, assets } = values
    // Only a new skill has its name made from the title. For an existing one the title goes out
    // unchanged, the same name by which askToReplace reads it.
    const name = version === null ? normalizeSkillName(title) : title
    try {
      const skill = await mutateAsync({
        ...location,
        name,
        description,
        body,
        assets,
        ...(version !== null && { expectedVersion: version })
      })
      onSaved(skill, values)
    } catch (error) {
      const refusal = toRefusal(error)
      // Refusals go first, with their own text. Of the rest only a conflict goes on: without a
      // version the name is taken, with one the skill has changed since.
      if (refusal !== null || !isSkillConflict(error)) {
        toast.error(refusal ?? t("editor.errors.save_failed"))
      } else if (version === null) toast.error(t("local.name_taken", { name }))
      else askToReplace({ location, values })
    }
  }
  const askToReplace = ({ location, values }: Omit<LocalSkillToSave, "version">): void =>
    confirm({
      title: t("editor.conflict.title"),
      description: t("local.changed_meanwhile"),
      confirm: {
        label: t("editor.conflict.confirm"),
        async onClick() {
          const known = await sessionConfig.readHostSkill
            .query({ ...location, name: values.title })
            .catch(() => null)
          // The user's values stay as they were and only the version is new. Another conflict in
          // between asks again.
          if (known) await save({ location, values, version: known.version })
          else toast.error(t("editor.errors.save_failed"))
        }
      }
    })
  return { isSaving: isPending, save }
}
