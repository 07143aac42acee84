import { useAuthenticatedSession } from "../../../../service/account/index.ts"

/** Each organization has agents of its own. */
export function useAgentAccountId(): string {
  const { organization, user } = useAuthenticatedSession().session
  return `${organization.id} ${user.id}`
}
