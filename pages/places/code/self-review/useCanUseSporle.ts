import { useSession } from "../../../service/account/index.ts"

/** Everybody may, until their organization switches it off. */
export const useCanUseSporle = (): boolean => {
  const flags = useSession()?.session.organization.featureFlags
  return flags !== undefined && flags["code_self_review"] !== false
}
