import type { ComputerAccess } from "#shared/desktop/computer-access/folderAccess.ts"

export type PublicComputerAccess = Pick<ComputerAccess, "computerName" | "authorizedFolders">

/** What others may see of it: names, and no way to the computer. */
export function toPublicComputerAccess(
  access: ComputerAccess | undefined
): PublicComputerAccess | undefined {
  if (!access) return undefined
  const { computerName, authorizedFolders } = access
  if (computerName === undefined && authorizedFolders.length === 0) return undefined
  return {
    ...(computerName !== undefined && { computerName }),
    authorizedFolders: authorizedFolders.map(({ displayPath }) => ({ displayPath }))
  }
}
