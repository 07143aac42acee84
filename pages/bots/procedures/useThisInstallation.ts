import { useQuery } from "@tanstack/react-query"
import type { Installation } from "#shared/desktop/bots/rpc.ts"
import { valueOf } from "../../base/desktop-api/index.ts"
import { ipc } from "../../base/rpc/index.ts"
import { queryClient } from "../../service/query/index.ts"

/** Tells whether an ask or a thread is about this computer. Null until it is known. */
export function useThisInstallation(): Installation | null {
  const { data = null } = useQuery(
    {
      queryKey: ["bots", "installation"],
      queryFn: () => valueOf(ipc.command("bots.readInstallation")),
      staleTime: Infinity
    },
    queryClient
  )
  return data
}
