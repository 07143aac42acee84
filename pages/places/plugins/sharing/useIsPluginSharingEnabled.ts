import { useAuthenticatedSession } from "../../../service/account/index.ts"

/** Whether people in the organization can share their plugins. */
export const useIsPluginSharingEnabled = (): boolean =>
  useAuthenticatedSession().session.organization.featureFlags["plugin_sharing"] === true
