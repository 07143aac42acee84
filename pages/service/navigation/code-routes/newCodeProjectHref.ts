import { codeHomeRequestHref, type CodeHomeRequest } from "./codeHomeRequestHref.ts"

/**
 * Asks the code home to open its dialog for a new project. No other page has one: the home's opens by itself
 * for somebody who comes back from connecting a provider, and there would be two.
 */
export const NEW_CODE_PROJECT_PARAM = "new_project"

export const newCodeProjectHref = (request: CodeHomeRequest): string =>
  codeHomeRequestHref(NEW_CODE_PROJECT_PARAM, request)
