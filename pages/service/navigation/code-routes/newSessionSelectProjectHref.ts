import type { AppNavigationLocation } from "../locationStore.ts"
import { codeRoutes } from "./codeRoutes.ts"

/** Asks the code home to open its project picker. */
export const NEW_SESSION_SELECT_PROJECT_PARAM = "select_project"

/** Each call gives another address, so that the picker opens again even where it stands. */
export function newSessionSelectProjectHref({
  pathname,
  queryString,
  token = crypto.randomUUID()
}: AppNavigationLocation & { readonly token?: string }): string {
  const home = codeRoutes.home()
  const query = new URLSearchParams(pathname === home ? queryString : "")
  query.set(NEW_SESSION_SELECT_PROJECT_PARAM, token)
  return `${home}?${query}`
}
