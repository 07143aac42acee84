import type { UserSession } from "#shared/service/session.ts"
import { ipc } from "../../../base/rpc/index.ts"
import {
  rebuildForAccount,
  whileMoving,
  whileRebuilding
} from "../../../service/account-change/index.ts"
import {
  enterOrganization,
  settleRunningTasks,
  USER_SESSION_QUERY_KEY
} from "../../../service/account/index.ts"
import { apiWithoutReact, queryClient } from "../../../service/query/index.ts"

/**
 * Moves the person in the service. What the page shows is of the old place until it is rebuilt. False when
 * they stay for the sake of what agents do here.
 */
export async function switchOrganization(organizationId: string): Promise<boolean> {
  if (!(await settleRunningTasks(ipc, "organization"))) return false
  await moveToOrganization(organizationId)
  return true
}

export async function moveToOrganization(organizationId: string): Promise<void> {
  await whileMoving(() => apiWithoutReact.session.setActiveOrganization.mutate({ organizationId }))
  await forgetSession()
}

export async function switchWorkspace(workspaceId: string): Promise<void> {
  await whileMoving(() => apiWithoutReact.session.setActiveWorkspace.mutate({ workspaceId }))
  await forgetSession()
}

/** Back to where a session was. */
export async function switchBack({ organization, workspace }: UserSession): Promise<void> {
  await moveToOrganization(organization.id)
  await switchWorkspace(workspace.id)
}

let entering: Promise<void> | null = null

/**
 * Begins anew in the place that the person was moved to, at `path` or where they were there last. Who asks
 * meanwhile waits for the same.
 */
export function enterContext(path?: string): Promise<void> {
  entering ??= beginAnew(path).finally(() => {
    entering = null
  })
  return entering
}

function beginAnew(path?: string): Promise<void> {
  return whileRebuilding(async () => {
    // Other windows, and the copies on disk, must not bring back what the old place had.
    await ipc.command("querySync.clear").catch(() => {})
    // Before the address changes: from here on the main process remembers it for the new place.
    const landing = await findLanding()
    await rebuildForAccount(queryClient)
    // No router sees it. The next one begins there.
    history.replaceState(history.state, "", path ?? landing)
  })
}

async function findLanding(): Promise<string> {
  try {
    const { organization } = await apiWithoutReact.user.session.query()
    const landing = await enterOrganization(ipc, organization.id)
    return landing !== "failed" && landing.status === "open" ? landing.path : "/"
  } catch {
    return "/"
  }
}

/** Whoever reads it next asks the service. */
const forgetSession = (): Promise<void> =>
  queryClient.invalidateQueries({ queryKey: USER_SESSION_QUERY_KEY, refetchType: "none" })
