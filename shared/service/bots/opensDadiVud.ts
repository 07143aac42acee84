import type { UserSession } from "../session.ts"

/** Whether somebody may have bots. Whoever may not sees no trace of them. */
export const opensDadiVud = (session: Pick<UserSession, "organization">): boolean =>
  session.organization.featureFlags["dadivud"] === true
