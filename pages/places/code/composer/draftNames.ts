/** Names in the composer's draft store. Each kind has a limit of its own there. */
export const getSessionDraftName = (sessionId: string): string => `code session ${sessionId}`

/** Of a project's own page. The home has one draft, whatever project it is for in the end. */
export const getNewSessionDraftName = (projectId: string | null): string =>
  `code new ${projectId ?? "home"}`

/** Words that were changed in a message which the session has already. */
export const getEditedWordsPrefix = (sessionId: string): string => `code edited ${sessionId} `
