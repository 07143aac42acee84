/** Begins the name of the draft of an edited message, or is it. */
export const getEditDraftName = (draftName: string, messageId = ""): string =>
  `edit ${draftName} ${messageId}`
