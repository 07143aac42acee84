/*
 * Offers a button that starts a run with an empty request and stays busy while that is under way.
 */
import { useState } from "react"
import { SivoButton, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useWorkflowRun } from "../run/WorkflowRunContext.ts"

/** Starts a run that needs to know nothing. */
export function StartWorkflow() {
  const t = useTranslations("Chat.workflow.run")
  const { start, isReadOnly } = useWorkflowRun()
  const [isStarting, setStarting] = useState(false)
  if (isReadOnly) return null
  return (
    <SivoButton
      isLoading={isStarting}
      className="self-start"
      onClick={() => {
        // Only a failure resets this. After a success the button stays busy until the run has an
        // execution id and the parent no longer renders it.
        setStarting(true)
        start({}).catch(() => {
          setStarting(false)
          toast.error(t("start_failed"))
        })
      }}
    >
      {t("start")}
    </SivoButton>
  )
}
