import type { UserSession } from "../session.ts"

/** Whether somebody may have bots. Whoever may not sees no trace of them. */
export const opensDadiVud = (session: {
  readonly organization: Pick<UserSession["organization"], "featureFlags">
}): boolean => session.organization.featureFlags["dadivud"] === true
