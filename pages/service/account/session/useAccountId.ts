import { useAuthenticatedSession } from "./useSession.ts"

/** Of the signed-in person in their organization: what is kept on this machine belongs to both. */
export function useAccountId(): string {
  const { organization, user } = useAuthenticatedSession().session
  return `${organization.id} ${user.id}`
}
