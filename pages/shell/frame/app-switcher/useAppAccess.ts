import { usePermission } from "../../../service/account/index.ts"

/** Which of the other apps the user may enter. */
export interface AppAccess {
  readonly admin: boolean
  readonly kelmor: boolean
}

/** False until the service has said otherwise. */
export function useCanAccessAdmin(): boolean {
  const [isAllowed = false] = usePermission(["workspace", "access_admin"])
  return isAllowed
}

export function useCanAccessAiKelmor(): boolean {
  const [isAllowed = false] = usePermission(["workspace", "access_ai_kelmor"])
  return isAllowed
}
