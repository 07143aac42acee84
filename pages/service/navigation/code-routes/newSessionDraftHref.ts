import { codeRoutes } from "./codeRoutes.ts"

/** A text that the composer of a new session then holds. Nothing sends it by itself. */
export const NEW_SESSION_DRAFT_PARAM = "draft"

export const newSessionDraftHref = (draft: string): string =>
  `${codeRoutes.home()}?${new URLSearchParams({ [NEW_SESSION_DRAFT_PARAM]: draft })}`
