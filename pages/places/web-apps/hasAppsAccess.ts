import type { UserSession } from "#shared/service/session.ts"

/** Whether the user's organization has the service's web apps. */
export const hasAppsAccess = ({ organization }: UserSession): boolean =>
  organization.featureFlags["quorvel_apps"] === true
