import { useMemo } from "react"
import { useDesktop, type PageDesktopAPI } from "../../base/desktop-api/index.ts"

export type QuorvelAppWebMcp = Pick<
  PageDesktopAPI,
  "getQuorvelAppWebMcpTools" | "executeQuorvelAppWebMcpTool"
>

/** The tools of open apps; undefined where no desktop shows any. */
export function useDesktopQuorvelAppWebMcp(): QuorvelAppWebMcp | undefined {
  const { desktopApi } = useDesktop()
  return useMemo(() => {
    // An older desktop may have neither.
    const api: Partial<QuorvelAppWebMcp> = desktopApi ?? {}
    const { getQuorvelAppWebMcpTools, executeQuorvelAppWebMcpTool } = api
    return getQuorvelAppWebMcpTools && executeQuorvelAppWebMcpTool
      ? { getQuorvelAppWebMcpTools, executeQuorvelAppWebMcpTool }
      : undefined
  }, [desktopApi])
}
