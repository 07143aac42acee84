import { usePermission } from "../../../service/account/index.ts"

/** While the service has not answered, both are false. Without an answer the attempt may tell. */
export function useDocumentLibraryCreatePermission(): {
  readonly canCreate: boolean
  readonly isCreatePermissionDenied: boolean
} {
  const [isAllowed, { isError }] = usePermission(["workspace", "create_library"])
  return {
    canCreate: isError || isAllowed === true,
    isCreatePermissionDenied: !isError && isAllowed === false
  }
}
