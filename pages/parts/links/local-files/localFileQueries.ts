import { useQuery } from "@tanstack/react-query"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { queryClient } from "../../../service/query/index.ts"

// What the main process says of this machine holds as long as the page, also offline.
const settings = { staleTime: Infinity, gcTime: Infinity, networkMode: "always" } as const

/** Where the page finds a picture of this machine; undefined while that is not known, and for no path. */
export function useSignedLocalFileUrl(absolutePath: string | null): string | undefined {
  const sign = useDesktop().desktopApi?.signLocalPath
  return useQuery(
    {
      ...settings,
      queryKey: ["desktop", "signedLocalFileUrl", absolutePath],
      queryFn: () => sign!(absolutePath!),
      enabled: sign !== undefined && absolutePath !== null
    },
    queryClient
  ).data
}

/** The user's own folder: undefined while it is looked up, null where there is none to open. */
export function useHomeFolderUrl(enabled: boolean): URL | null | undefined {
  const read = useDesktop().desktopApi?.homeFolderUrl
  const isEnabled = enabled && read !== undefined
  const { data } = useQuery(
    {
      ...settings,
      queryKey: ["desktop", "homeFolderUrl"],
      queryFn: () => read!(),
      enabled: isEnabled,
      select: toUrl
    },
    queryClient
  )
  return isEnabled ? data : null
}

const toUrl = (href: string): URL | null => URL.parse(href)
