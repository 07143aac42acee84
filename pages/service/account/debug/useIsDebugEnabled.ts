import type { UserSession } from "#shared/service/session.ts"
import { usePermission } from "../rights/usePermission.ts"
import { useClientEnv } from "../settings/useClientEnv.ts"

/** Who may look behind the scenes: the service's makers, and administrators where the service says so. */
export function useIsDebugEnabled(session: UserSession | null | undefined): boolean {
  const isMaker = session?.user.isQuorvelTeam === true
  const isOpenToAdmins = useClientEnv("ENABLE_DEBUG_FOR_ADMINS")
  const isWorthAsking = session != null && !isMaker && isOpenToAdmins
  const [isAdmin = false] = usePermission(["organization", "access_admin"], {
    enabled: isWorthAsking
  })
  return isMaker || (isWorthAsking && isAdmin)
}
