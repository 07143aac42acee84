import { useQuery } from "@tanstack/react-query"
import type {
  FolderSettings,
  FolderSettingsRpcs
} from "#shared/desktop/computer-access/folderSettings.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { valueOrThrow } from "../../base/desktop-api/index.ts"
import { queryClient } from "../../service/query/index.ts"

const queryKey = ["desktop", "folderSettings"]

export interface KnownFolderSettings {
  /** Undefined until they have been read, null where the assistant may not come to this computer. */
  readonly settings: FolderSettings | null | undefined
  readonly hasFailed: boolean
  readonly read: () => void
  /** They have been changed. */
  readonly show: (settings: FolderSettings) => void
}

/** What the assistant may do on this computer in every chat. */
export function useFolderSettings(
  runtime: RpcRuntime<typeof FolderSettingsRpcs>
): KnownFolderSettings {
  const { data, isError, refetch } = useQuery(
    {
      queryKey,
      queryFn: () => valueOrThrow(runtime.command("folderSettings.get")),
      // Another window may have changed them.
      staleTime: 0,
      retry: false
    },
    queryClient
  )
  return {
    settings: data,
    hasFailed: isError,
    read: () => void refetch(),
    show: (settings) => void queryClient.setQueryData(queryKey, settings)
  }
}
