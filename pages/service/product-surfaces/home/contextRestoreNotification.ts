import { CONTEXT_RESTORE_PARAM } from "#shared/desktop/navigation/index.ts"
import { withQuery } from "../switching/productRouteSearchParams.ts"

/** What the page has to tell of a link that belongs to another organization or workspace. */
export type ContextRestoreNotification = "failed"

export function buildPathWithContextRestoreNotification(
  href: string,
  notification: ContextRestoreNotification
): string {
  const [pathname = "", query = ""] = href.split("?")
  const params = new URLSearchParams(query)
  params.set(CONTEXT_RESTORE_PARAM, notification)
  return withQuery(pathname, params.toString())
}

export function readContextRestoreNotification(search: string): ContextRestoreNotification | null {
  return new URLSearchParams(search).get(CONTEXT_RESTORE_PARAM) === "failed" ? "failed" : null
}

/** The page's address once it has told it. */
export function withoutContextRestoreNotification(pathname: string, search: string): string {
  const params = new URLSearchParams(search)
  params.delete(CONTEXT_RESTORE_PARAM)
  return withQuery(pathname, params.toString())
}

/** Takes what the page at `search` still had to tell along to another one. */
export function keepContextRestoreNotification(href: string, search: string): string {
  const notification = readContextRestoreNotification(search)
  return notification ? buildPathWithContextRestoreNotification(href, notification) : href
}
