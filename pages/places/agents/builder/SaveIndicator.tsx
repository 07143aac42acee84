import { isRetryableError } from "#shared/helpers/retry/index.ts"
import { SivoTypographySpan } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { AgentDraftState } from "./draft/AgentDraft.ts"

type Save = Pick<AgentDraftState, "status" | "error">

/** Its place stays, so that nothing beside it moves. */
export function SaveIndicator(save: Save) {
  const t = useTranslations("agent_page.save_status")
  const shown = chooseText(save)
  return (
    <SivoTypographySpan
      role="status"
      size="xs"
      variant={shown === "error" || shown === "refused" ? "destructive" : "subtle"}
      className="min-w-0 truncate"
    >
      {shown !== "idle" && t(shown)}
    </SivoTypographySpan>
  )
}

/** A failure is told until a save succeeds, not only between two attempts. */
function chooseText({ status, error }: Save): AgentDraftState["status"] | "refused" {
  if (error === null) return status
  if (isRetryableError(error)) return "error"
  return status === "saving" ? "saving" : "refused"
}
