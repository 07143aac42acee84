/*
 * Shows the state of a connector step as a card, with a button to sign in where that can help. The
 * card takes its title from the step's status, while the button looks up the live connector in the
 * list of integrations. The two are independent: connecting removes the button, but the title
 * waits for the step to change.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import { IconPlug, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ConnectorDialog, getConnectorConnectionState } from "../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { PartCard } from "../../message-parts/index.ts"
import type { WorkflowConnectorPart } from "../harness-parts/WorkflowHarnessPart.ts"
import { useWorkflowRun } from "../run/WorkflowRunContext.ts"

/**
 * A refusal and a failure share one title.
 */
const titles = {
  running: "connector",
  success: "connector_done",
  failed: "connector_failed",
  canceled: "connector_failed"
} as const

interface ConnectorSignInProps {
  readonly part: WorkflowConnectorPart
}

/** A run needs a connector. It goes on by itself once that is connected. */
export function ConnectorSignIn({
  part: { connectorId, connector, status }
}: ConnectorSignInProps) {
  const t = useTranslations("Chat.workflow.run")
  const { isReadOnly } = useWorkflowRun()
  // Where this is false the button is not mounted, so this card does not ask for the list of
  // integrations either.
  const canSignIn = status !== "success" && !isReadOnly
  return (
    <PartCard
      icon={IconPlug}
      title={t(titles[status], { name: connector.name })}
      detail={canSignIn && <SignInButton connectorId={connectorId} />}
    />
  )
}

/** Also after a refusal: the next run needs it, too. */
function SignInButton({ connectorId }: Pick<WorkflowConnectorPart, "connectorId">) {
  const t = useTranslations("Chat.workflow.run")
  const [isOpen, setIsOpen] = useState(false)
  const { data } = useQuery(procedureUtils.integrations.listForChat.queryOptions(), queryClient)
  // The step may name its connector by id or by name, so both are compared.
  const connector = data?.items.find(({ id, name }) => id === connectorId || name === connectorId)
  // Nothing shows while the list loads, when it lacks the connector, or once it is connected. An
  // open dialog goes with the button then, as both are rendered below.
  if (!connector || getConnectorConnectionState(connector) === "connected") return null
  return (
    <>
      <SivoButton variant="secondary" size="sm" onClick={() => setIsOpen(true)}>
        {t("sign_in")}
      </SivoButton>
      {isOpen && <ConnectorDialog connector={connector} onClose={() => setIsOpen(false)} />}
    </>
  )
}
