import { useMemo } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { processAssistantMessageChunks } from "../../message-model/index.ts"
import { isWithoutConnection } from "../isWithoutConnection.ts"
import type { PendingToolConfirmationInteraction } from "./ToolConfirmation.ts"
import { ToolConfirmationCard } from "./ToolConfirmationCard.tsx"
import { useActivePendingToolConfirmationChatInputInteraction } from "./useActivePendingToolConfirmationChatInputInteraction.ts"
import { useActivePendingToolConfirmationInteraction } from "./useActivePendingToolConfirmationInteraction.ts"

export interface PendingToolConfirmationProps {
  readonly message: ChatMessage
}

/** The card of a message that waits for leave to do something. */
export function PendingToolConfirmation({ message }: PendingToolConfirmationProps) {
  const locale = useLocale()
  const { contentChunks } = message
  const parts = useMemo(
    () => processAssistantMessageChunks({ contentChunks: contentChunks ?? [], locale }),
    [contentChunks, locale]
  )
  const interaction = useActivePendingToolConfirmationInteraction(message, parts, locale)
  // Other calls are another card, which has to be armed and focused anew.
  return interaction && <Card key={interaction.id} interaction={interaction} message={message} />
}

function Card({
  interaction,
  message
}: {
  readonly interaction: PendingToolConfirmationInteraction
  readonly message: ChatMessage
}) {
  const { error, isGenerating } = useTalkHost()
  const chatInput = useActivePendingToolConfirmationChatInputInteraction(
    interaction,
    message,
    isGenerating
  )
  return (
    <ToolConfirmationCard
      {...chatInput}
      items={interaction.items}
      isOffline={isWithoutConnection(error)}
    />
  )
}
