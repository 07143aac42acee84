/*
 * Opens a confirm dialog for a skill of this machine and deletes nothing until its button is
 * clicked. The click waits for the deletion, then drops the editor draft kept under the same name,
 * project and directory, and calls onDeleted last. Failures end in a toast.
 */
import type { HostSkill } from "#shared/service/code/projects.ts"
import { toast, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { skillDrafts } from "../editor/skillDrafts.ts"
import { getEditorKey } from "../editor/skillEditorMode.ts"
import { useDeleteLocalSkill } from "./localSkillChanges.ts"
import { useLocalSkillRefusalMessage } from "./useLocalSkillRefusalMessage.ts"

export function useAskToDeleteLocalSkill(
  onDeleted: (skill: HostSkill) => void = () => {}
): (skill: HostSkill) => void {
  const t = useTranslations("Skills.local")
  const { confirm } = useSivoConfirmDialog()
  const toRefusal = useLocalSkillRefusalMessage()
  const { mutateAsync } = useDeleteLocalSkill()
  const drafts = skillDrafts(useAuthenticatedSession().session)
  return (skill) => {
    const { name, projectId, directoryPath } = skill
    confirm({
      title: t("delete.title", { name }),
      description: t("delete.description"),
      confirm: {
        label: t("delete.confirm"),
        isDestructive: true,
        async onClick() {
          try {
            // Awaited before the rest, so that a failed deletion keeps the draft and does not
            // reach onDeleted.
            await mutateAsync({ name, projectId, directoryPath })
            // Or the next skill of that name would begin with it.
            drafts.forget(getEditorKey({ type: "local-edit", name, projectId, directoryPath }))
            onDeleted(skill)
          } catch (error) {
            // toRefusal gives null for what is not a refusal, and the general text is shown then.
            toast.error(toRefusal(error) ?? t("not_deleted", { name }))
          }
        }
      }
    })
  }
}
