import { codeHomeRequestHref, type CodeHomeRequest } from "./codeHomeRequestHref.ts"

/** Asks the code home to open its project picker. */
export const NEW_SESSION_SELECT_PROJECT_PARAM = "select_project"

export const newSessionSelectProjectHref = (request: CodeHomeRequest): string =>
  codeHomeRequestHref(NEW_SESSION_SELECT_PROJECT_PARAM, request)
