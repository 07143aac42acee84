export { CommandButton } from "./CommandButton.tsx"
export { ConfirmationCard } from "./ConfirmationCard.tsx"
export { InteractionCard, type InteractionCardProps } from "./InteractionCard.tsx"
export { RefusalReason } from "./RefusalReason.tsx"
export { CallbackTrouble } from "./callback-cards/CallbackTrouble.tsx"
export { EnableConnectorCard } from "./callback-cards/EnableConnectorCard.tsx"
export {
  hasPendingCallbackCard,
  ConnectorRateLimitBlock,
  EnableConnectorBlock,
  EnableSkillBlock
} from "./callback-cards/lateCallbackCards.ts"
export { createKeptChoices } from "./createKeptChoices.ts"
export { isWithoutConnection } from "./isWithoutConnection.ts"
export { UniversalInputForm } from "./schema-form/UniversalInputForm.tsx"
export { type FieldOption, getFieldSpec } from "./schema-form/fields/FieldSpec.ts"
export type { FormAction } from "./schema-form/form/FormAction.ts"
export { formEntriesSchema } from "./schema-form/form/useKeptEntries.ts"
export { sendLettersToComposer } from "./sendLettersToComposer.ts"
export type {
  PendingToolConfirmationItem,
  ToolConfirmationAnswer
} from "./tool-confirmation/ToolConfirmation.ts"
export { PendingToolConfirmation } from "./tool-confirmation/latePendingToolConfirmation.ts"
export { ArgumentList, type Argument } from "./tool-confirmation/ArgumentList.tsx"
export { ReadOnButton } from "./tool-confirmation/ReadOnButton.tsx"
export { ToolArguments } from "./tool-confirmation/ToolArguments.tsx"
export { useReadToEnd } from "./tool-confirmation/useReadToEnd.tsx"
export { ToolConfirmationCard } from "./tool-confirmation/ToolConfirmationCard.tsx"
export { asksForConfirmation } from "./tool-confirmation/confirmationCallbacks.ts"
export { messageAwaitsToolCallConfirmations } from "./tool-confirmation/messageAwaitsToolCallConfirmations.ts"
export { useActivePendingToolConfirmationChatInputInteraction } from "./tool-confirmation/useActivePendingToolConfirmationChatInputInteraction.ts"
export { useAboveComposer } from "./useAboveComposer.ts"
export { useAnswerDraft, type AnswerDraft } from "./useAnswerDraft.ts"
export { useCardFocus } from "./useCardFocus.ts"
export { useIsArmed } from "./useIsArmed.ts"
export { buildAnswerPayload } from "./user-questions/answerPayload.ts"
export { getPendingQuestion } from "./user-questions/PendingQuestion.ts"
export type { AnswerTaker } from "./user-questions/PendingQuestions.tsx"
export { PendingQuestions } from "./user-questions/latePendingQuestions.ts"
export { QuestionContextMarkdown } from "./user-questions/QuestionContextMarkdown.tsx"
