import { existsSync } from "node:fs"
import { join } from "node:path"

/** Whether git has anything to tell of a folder. In a worktree, ".git" is a file. */
export const isRepository = (cwd: string): boolean => existsSync(join(cwd, ".git"))
