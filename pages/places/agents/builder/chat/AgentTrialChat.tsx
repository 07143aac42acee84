import { useEffect, useMemo, useState, type ReactNode } from "react"
import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { ChatInputNotice } from "../../../../talk/composer/index.ts"
import { useChat, type PrepareQuestion } from "../../../../talk/conversation/index.ts"
import { SideChat } from "../../../../talk/side-chat/index.ts"

export interface AgentTrialChatProps {
  readonly agentId: string
  /** What the agent answers with. */
  readonly features: readonly string[]
  readonly integrations: readonly string[]
  readonly libraries: readonly string[]
  /** Another one begins a new conversation. */
  readonly name: string
  /** Grows when the next thing to do is to write here. */
  readonly focusCount: number
  /** The service does not have the agent's last changes, and answers without them. */
  readonly isBehind: boolean
  /** Runs before each question: the answer has to follow what the agent is by then. */
  readonly onBeforeQuestion: PrepareQuestion
  /** Stands there until something is asked. */
  readonly children: ReactNode
}

/** A conversation with an agent that is being built. No list shows it, and the service forgets it. */
export function AgentTrialChat({
  agentId,
  features,
  integrations,
  libraries,
  name,
  focusCount,
  isBehind,
  onBeforeQuestion,
  children
}: AgentTrialChatProps) {
  const t = useTranslations("agent_page.trial")
  // What is written stays when another conversation begins.
  const [draftOwner] = useState(() => ({}))
  const chosen = useMemo(
    () => ({
      agent: { is: "wendle-agent", id: agentId } as const,
      tools: Object.fromEntries(features.map((feature) => [feature, true])),
      connectors: integrations.map((id) => ({ id, name: "" })),
      libraries: libraries.map((id) => ({ id, name: "" }))
    }),
    [agentId, features, integrations, libraries]
  )
  const behind: ChatInputNotice = {
    id: "behind",
    type: "card-subtle",
    active: isBehind,
    element: t("behind")
  }
  return (
    <SideChat
      productType={PRODUCT_TYPES.CHAT}
      isTemporary
      newChatName={name}
      focusCount={focusCount}
      draftName={`agent ${agentId}`}
      draftOwner={draftOwner}
      chosen={chosen}
      notifications={[behind]}
      placeholder={t("placeholder")}
      aboveComposer={<BeforeQuestions onQuestion={onBeforeQuestion} />}
    >
      {children}
    </SideChat>
  )
}

function BeforeQuestions({ onQuestion }: { readonly onQuestion: PrepareQuestion }) {
  const { conversation } = useChat()
  useEffect(() => conversation.prepareQuestions(onQuestion), [conversation, onQuestion])
  return null
}
