import { codeRoutes } from "./codeRoutes.ts"

/** The model chosen in the code composer. */
export const CODE_MODEL_QUERY_PARAM = "model"

/** What an address without an origin is read against. */
const RELATIVE_URL_BASE = "https://relative.invalid"

/** Takes the chosen model along to another page. */
export function preserveCodeComposerQueryParams(href: string, currentQuery: string): string {
  const url = new URL(href, RELATIVE_URL_BASE)
  const model = new URLSearchParams(currentQuery).get(CODE_MODEL_QUERY_PARAM)
  if (url.pathname === codeRoutes.handoff() || url.searchParams.has(CODE_MODEL_QUERY_PARAM)) {
    return href
  }
  if (!model?.trim()) return href
  url.searchParams.set(CODE_MODEL_QUERY_PARAM, model)
  const origin = url.origin === RELATIVE_URL_BASE ? "" : url.origin
  return `${origin}${url.pathname}${url.search}${url.hash}`
}
