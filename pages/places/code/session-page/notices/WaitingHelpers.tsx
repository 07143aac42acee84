/*
 * Shows one card with a button for each subagent of the live session whose status is "waiting". A
 * click passes the subagent's id to the step handler from the context, and without waiting
 * subagents nothing is rendered.
 */
import { useContext } from "react"
import { SivoButton } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { StepActionsContext } from "../../../../coding/docks/index.ts"
import { useCodeSession } from "../../../../coding/session/index.ts"
import { InteractionCard } from "../../../../talk/asking/index.ts"

/** Leads to the questions of agents that work for this one: they stand in conversations of their own. */
export function WaitingHelpers() {
  const t = useTranslations("Code.session.helpers")
  const { state } = useCodeSession()
  // The context may hold no handler, hence the optional call in the click.
  const { onStepTargetClick } = useContext(StepActionsContext)
  // `state` can be null; the empty list then leads to the same early return as when no subagent
  // waits.
  const waiting = state?.subagents.filter(({ status }) => status === "waiting") ?? []
  if (waiting.length === 0) return null
  return (
    <InteractionCard kind="question" title={t("waiting", { count: waiting.length })}>
      <div className="flex flex-wrap gap-2">
        {waiting.map(({ id, name }) => (
          <SivoButton
            key={id}
            variant="secondary"
            onClick={() => onStepTargetClick?.({ kind: "subagent", subagentId: id })}
          >
            {t("answer", { name })}
          </SivoButton>
        ))}
      </div>
    </InteractionCard>
  )
}
