/*
 * Turns a folder path that a page names into an inspected root, or throws when the folder can't be
 * a project. The links come first, through a getter that may answer at once or later, and the same
 * links then inspect the folder and go back to the caller. So whoever gets an answer has links and
 * a root that are not null.
 */
import { TRPCError } from "@trpc/server"
import type { ResolvedRoot } from "#shared/service/code/projects.ts"
import { localCodeUnavailable } from "../errors/refusals.ts"
import type { LocalProjectLinks } from "../local/LocalCode.ts"
import type { FolderRoot } from "../local/projects/ProjectLinks.ts"

/** Null while coding is not possible on this machine. */
export type GetLocalProjectLinks<Context> = (
  ctx: Context
) => Promise<LocalProjectLinks | null> | LocalProjectLinks | null

/** A folder that can be a project. Any other is refused. */
export async function inspectEligibleRoot<Context>(
  getLocalProjectLinks: GetLocalProjectLinks<Context>,
  ctx: Context,
  rootPath: string
): Promise<{
  readonly projectLinks: LocalProjectLinks
  readonly inspected: ResolvedRoot
  readonly root: FolderRoot
}> {
  const projectLinks = await requireProjectLinks(getLocalProjectLinks, ctx)
  const inspected = await projectLinks.inspectRoot({ rootPath })
  const { eligible, root } = inspected
  // Both are checked, as an inspection can name a root and still not call it eligible.
  if (eligible && root) return { projectLinks, inspected, root }
  const message = "The selected directory is not an eligible project root."
  throw new TRPCError({ code: "BAD_REQUEST", message })
}

export async function requireProjectLinks<Context>(
  getLocalProjectLinks: GetLocalProjectLinks<Context>,
  ctx: Context
): Promise<LocalProjectLinks> {
  const projectLinks = await getLocalProjectLinks(ctx)
  // From here on null is an error, so callers need no check of their own.
  if (!projectLinks) throw localCodeUnavailable()
  return projectLinks
}
