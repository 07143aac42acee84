import { useMemo } from "react"
import { useDesktop, type ChangeSetUndosApi } from "../../base/desktop-api/index.ts"
import { usePageLocalFolderApi } from "../local-folders/index.ts"
import { getChangeSetUndoApi } from "./getChangeSetUndoApi.ts"

/** Where nobody can share a folder, there is nothing to take back. */
export function useChangeSetUndoApi(isOffered: boolean): ChangeSetUndosApi | null {
  const { desktopApi } = useDesktop()
  const hasFolders = usePageLocalFolderApi(isOffered).api !== null
  return useMemo(
    () => (hasFolders ? getChangeSetUndoApi(desktopApi) : null),
    [desktopApi, hasFolders]
  )
}
