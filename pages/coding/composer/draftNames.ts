/** Names in the composer's draft store. Each kind has a limit of its own there. */
export const getSessionDraftName = (sessionId: string): string => `code session ${sessionId}`

/** Words that were changed in a message which the session has already. */
export const getEditedWordsPrefix = (sessionId: string): string => `code edited ${sessionId} `
