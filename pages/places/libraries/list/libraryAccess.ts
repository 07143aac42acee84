import type { Library } from "#shared/service/library.ts"

type Sharing = Pick<
  Library,
  "sharing_scope" | "explicit_user_members_count" | "org_sharing_role" | "workspace_sharing_role"
>

/** Whether everybody in the workspace or in the organization may use the library. */
export const isLibraryBroadlyShared = (
  library: Omit<Sharing, "explicit_user_members_count">
): boolean =>
  Boolean(library.org_sharing_role) ||
  Boolean(library.workspace_sharing_role) ||
  library.sharing_scope === "workspace"

/** What people see of it in lists. */
export function getLibraryAccess(library: Sharing): "workspace" | "shared" | "private" {
  if (isLibraryBroadlyShared(library)) return "workspace"
  const isShared = library.sharing_scope === "shared" || library.explicit_user_members_count > 1
  return isShared ? "shared" : "private"
}
