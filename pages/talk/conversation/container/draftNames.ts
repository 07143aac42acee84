import type { NewChat } from "../ChatConversation.ts"

/** A new chat shares it with all others of its place. */
export const getNewChatDraftName = ({
  productType,
  projectId,
  meetingId
}: Pick<NewChat, "productType" | "projectId" | "meetingId">): string =>
  `new ${meetingId ?? projectId ?? productType}`

/** Begins the name of the draft of an edited message, or is it. */
export const getEditDraftName = (draftName: string, messageId = ""): string =>
  `edit ${draftName} ${messageId}`
