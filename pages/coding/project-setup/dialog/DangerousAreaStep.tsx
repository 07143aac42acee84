/*
 * Shows the confirmation of a deletion as one step of a larger dialog, with a way back at the
 * start of its footer. It deletes nothing itself, but leaves both decisions to the caller's
 * callbacks.
 */
import type { Project } from "#shared/service/code/projects.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { DeleteProjectConfirmation } from "./DeleteProjectConfirmation.tsx"

export interface DangerousAreaStepProps {
  readonly project: Project
  readonly onBack: () => void
  readonly onDelete: () => void
  /**
   * Also disables the way back, so that the button cannot leave the step while the deletion runs.
   */
  readonly isDeleting: boolean
}

export function DangerousAreaStep({
  project,
  onBack,
  onDelete,
  isDeleting
}: DangerousAreaStepProps) {
  const t = useTranslations("Code.edit_project_dialog.actions")
  return (
    <DeleteProjectConfirmation
      project={project}
      onDelete={onDelete}
      isDeleting={isDeleting}
      footerStart={
        <SivoButton variant="soft" isDisabled={isDeleting} onClick={onBack} className="me-auto">
          {t("back")}
        </SivoButton>
      }
    />
  )
}
