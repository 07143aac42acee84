/*
 * Moves the person in the service, first the organization and then the workspace, and turns the
 * outcome into one address. A refused move becomes false instead of an error, so that the failures
 * lead home with a notice and only complete success gives the link's own address. The moves are a
 * parameter with the service's own as default, so that a caller can put others in their place.
 */
import type { UserSession } from "#shared/service/session.ts"
import { withWorkAccessDefault, type AppSettings } from "../../../../service/account/index.ts"
import {
  buildPathWithContextRestoreNotification,
  isChatWorkMigrated,
  resolveHomeHref
} from "../../../../service/product-surfaces/index.ts"
import { apiWithoutReact } from "../../../../service/query/index.ts"
import type { AppRouteContext } from "../../../../service/routes/index.ts"
import {
  moveToOrganization,
  switchBack,
  switchWorkspace
} from "../../account-switch/switchContext.ts"
import type { ShareContextSwitch } from "./readShareContextRequest.ts"

type SwitchingContext = Pick<AppRouteContext, "access" | "queryClient" | "procedureUtils">

export interface ContextSwitch {
  readonly context: SwitchingContext
  readonly request: ShareContextSwitch
  /** What the link wants to show. */
  readonly restoredHref: string
}

/** How the person is moved in the service. */
export interface ContextMoves {
  readonly moveToOrganization: (organizationId: string) => Promise<void>
  readonly switchWorkspace: (workspaceId: string) => Promise<void>
  readonly switchBack: (session: UserSession) => Promise<void>
  readonly readSettings: () => Promise<AppSettings>
}

/** Moves the person to where a link belongs. Gives the address to go on to, whatever came of it. */
export async function switchContext(
  { context, request, restoredHref }: ContextSwitch,
  moves: ContextMoves = serviceMoves
): Promise<string> {
  const { session, settings } = context.access
  const { organizationId, workspaceId } = request.context
  const isOtherOrganization = request.type === "other-organization"
  // The type is checked first, so that no organization is changed for the sake of another
  // workspace alone. After a refusal here the known settings still serve, and no way back is
  // tried.
  if (isOtherOrganization && !(await succeeds(moves.moveToOrganization(organizationId)))) {
    return resolveFailedHref(context, settings)
  }
  if (await succeeds(moves.switchWorkspace(workspaceId))) return restoredHref
  if (!isOtherOrganization) return resolveFailedHref(context, settings)
  // By now the organization has changed, so the session from before the move says where to return.
  // The result is not looked at: the settings are read next in either case.
  await succeeds(moves.switchBack(session))
  // If they cannot be read, the settings from before the move serve, so that there is still an
  // address to give.
  return resolveFailedHref(context, await moves.readSettings().catch(() => settings))
}

/** Home, which then says that the link could not be followed. */
export async function resolveFailedHref(
  { access: { servesChat }, queryClient, procedureUtils }: SwitchingContext,
  settings: AppSettings
): Promise<string> {
  const home = await resolveHomeHref({
    isChatWorkMigrated: () => isChatWorkMigrated(queryClient, procedureUtils),
    servesChat,
    settings,
    searchParams: {}
  })
  return buildPathWithContextRestoreNotification(home, "failed")
}

const serviceMoves: ContextMoves = {
  moveToOrganization,
  switchWorkspace,
  switchBack,
  readSettings: async () => withWorkAccessDefault(await apiWithoutReact.settings.get.query())
}

/**
 * The promise is already running when it arrives here. A rejection becomes false and its error is
 * dropped; a move that throws before it gives a promise would not be caught.
 */
async function succeeds(move: Promise<void>): Promise<boolean> {
  try {
    await move
    return true
  } catch {
    return false
  }
}
