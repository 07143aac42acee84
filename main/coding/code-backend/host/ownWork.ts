import { realpathSync } from "node:fs"
import { join, relative, sep } from "node:path"
import type { CodeSession } from "#shared/service/code/sessions.ts"

const HOMES = "agents"
const OWN_WORK = "self-reviews"

/** Has the runtime's home of each account. */
export const accountHomes = (userData: string): string => join(userData, HOMES)

/** What the app lets agents do for itself lies there. */
export const ownWorkFolder = (accountHome: string): string => join(accountHome, OWN_WORK)

/** Whether a session is no work of the user. It goes as soon as it has ended, so nobody is told of it. */
export function makeIsOwnWork(userData: string): (session: Pick<CodeSession, "cwd">) => boolean {
  // The runtime follows links before it tells a folder.
  const homes = [accountHomes(userData), accountHomes(realpathSync(userData))]
  return ({ cwd }) =>
    cwd !== undefined &&
    homes.some((home) => {
      const [account, folder] = relative(home, cwd).split(sep)
      return account !== ".." && folder === OWN_WORK
    })
}
