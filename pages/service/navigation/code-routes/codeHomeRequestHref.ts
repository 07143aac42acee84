import type { AppNavigationLocation } from "../locationStore.ts"
import { codeRoutes } from "./codeRoutes.ts"

export interface CodeHomeRequest extends AppNavigationLocation {
  readonly token?: string
}

/** Each call gives another address, so that the home answers again even where it stands. */
export function codeHomeRequestHref(
  param: string,
  { pathname, queryString, token = crypto.randomUUID() }: CodeHomeRequest
): string {
  const home = codeRoutes.home()
  const query = new URLSearchParams(pathname === home ? queryString : "")
  query.set(param, token)
  return `${home}?${query}`
}
