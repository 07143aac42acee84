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
import { useHeldAnswersOnDisk } from "./useHeldAnswersOnDisk.ts"

export interface PendingToolConfirmationProps {
  readonly message: ChatMessage
  /** What the service says to answers that it has not taken. */
  readonly refusal: string | null
  /** Nothing of the chat may stay on the disk. */
  readonly isTemporary: boolean
}

/** The card of a message that waits for leave to do something. */
export function PendingToolConfirmation({ message, ...others }: PendingToolConfirmationProps) {
  const locale = useLocale()
  const { contentChunks } = message
  const parts = useMemo(
    () => processAssistantMessageChunks({ contentChunks: contentChunks ?? [], locale }),
    [contentChunks, locale]
  )
  const interaction = useActivePendingToolConfirmationInteraction(message, parts, locale)
  // Other calls are another card, which has to be armed and focused anew.
  return interaction && <Card key={interaction.id} {...{ interaction, message, ...others }} />
}

function Card({
  interaction,
  message,
  refusal,
  isTemporary
}: PendingToolConfirmationProps & { readonly interaction: PendingToolConfirmationInteraction }) {
  const { error, isGenerating } = useTalkHost()
  const { isLoaded, submitAnswers } = useHeldAnswersOnDisk(interaction, isTemporary)
  const chatInput = useActivePendingToolConfirmationChatInputInteraction(
    { ...interaction, submitAnswers },
    message,
    isGenerating
  )
  if (!isLoaded) return null
  return (
    <ToolConfirmationCard
      {...chatInput}
      items={interaction.items}
      isOffline={isWithoutConnection(error)}
      refusal={refusal}
    />
  )
}
