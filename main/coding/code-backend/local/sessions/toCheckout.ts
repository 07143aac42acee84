import type { GitWorktree } from "#shared/desktop/agent-runtime/projects.ts"
import type { Checkout } from "#shared/service/code/projects.ts"

/** A folder in which a session can work, of one that works in `current`. */
export const toCheckout = (
  { cwd, branch, changes }: GitWorktree,
  current: string | undefined
): Checkout => ({
  cwd,
  branch: branch?.trim() || null,
  isCurrent: cwd === current,
  ...(changes && { changes })
})
