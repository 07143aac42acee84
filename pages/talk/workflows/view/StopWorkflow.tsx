/*
 * Offers a small button that cancels the run, for those who may do more than read.
 */
import { useState } from "react"
import { SivoButton, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useWorkflowRun } from "../run/WorkflowRunContext.ts"

/** Ends the run. The button stays busy until the run itself has said so. */
export function StopWorkflow() {
  const t = useTranslations("Chat.workflow.run")
  const { cancel, isReadOnly } = useWorkflowRun()
  const [isStopping, setStopping] = useState(false)
  if (isReadOnly) return null
  return (
    <SivoButton
      variant="secondary"
      size="xs"
      aria-label={t("stop_label")}
      isLoading={isStopping}
      className="self-start"
      onClick={() => {
        // Set before the call, and taken back only if it fails. A successful call does not yet
        // mean that the run has ended; the parent removes the button when the status says so.
        setStopping(true)
        cancel().catch(() => {
          setStopping(false)
          toast.error(t("stop_failed"))
        })
      }}
    >
      {t("stop")}
    </SivoButton>
  )
}
