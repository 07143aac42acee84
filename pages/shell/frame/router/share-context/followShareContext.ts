import { SHARE_CONTEXT_PARAM } from "#shared/desktop/navigation/index.ts"
import { ipc } from "../../../../base/rpc/index.ts"
import { whileRebuilding } from "../../../../service/account-change/index.ts"
import { settleRunningTasks } from "../../../../service/account/index.ts"
import type { AppRouteContext } from "../../../../service/routes/index.ts"
import { enterContext } from "../../account-switch/switchContext.ts"
import { readShareContextRequest } from "./readShareContextRequest.ts"
import { switchContext } from "./switchContext.ts"

/**
 * Opens a link in the organization and workspace that it names. Gives the address to go on to, or null to
 * stay. When the person has to be moved, this router's work is over: another one begins at that address.
 */
export async function followShareContext(context: AppRouteContext): Promise<string | null> {
  const { href, shownHref } = context.readNavigation()
  const url = new URL(href, location.origin)
  const { session } = context.access
  const request = readShareContextRequest({ searchParams: url.searchParams, session })
  if (request.type === "none") return null
  url.searchParams.delete(SHARE_CONTEXT_PARAM)
  const restoredHref = `${url.pathname}${url.search}${url.hash}`
  // A damaged one is left out: what the link shows may well be here.
  if (!("context" in request)) return restoredHref
  // Whoever stays for the sake of what agents do here keeps the page that they are on.
  const isLeaving = request.type === "other-organization"
  if (isLeaving && !(await settleRunningTasks(ipc, "organization"))) return shownHref ?? "/"
  await whileRebuilding(async () =>
    enterContext(await switchContext({ context, request, restoredHref }))
  )
  return new Promise(() => {})
}
