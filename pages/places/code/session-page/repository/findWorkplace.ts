import type { GitCheckout } from "#shared/service/code/projects.ts"

/** The checkout that the agent works in. A session that has moved to another project has none of that one's. */
export const findWorkplace = (
  checkouts: readonly GitCheckout[],
  cwd: string
): GitCheckout | undefined =>
  checkouts.find(
    (checkout) => isWithin(cwd, checkout.repoPath) || (checkout.ok && isWithin(cwd, checkout.root))
  )

const isWithin = (path: string, folder: string): boolean =>
  toParts(path).startsWith(toParts(folder))

/** The same on Windows, where folders are written in two ways. */
const toParts = (path: string): string => `${path.replaceAll("\\", "/").replace(/\/+$/, "")}/`
