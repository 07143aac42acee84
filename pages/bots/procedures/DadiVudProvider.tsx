import { createTRPCOptionsProxy } from "@trpc/tanstack-react-query"
import { useState, type ReactNode } from "react"
import type { BotRouter } from "#shared/service/bots/botContract.ts"
import { queryClient } from "../../service/query/index.ts"
import { createDadiVudTRPCClient } from "./createDadiVudTRPCClient.ts"
import { DadiVudContext } from "./useDadiVudTRPC.ts"

/** Gives the way to the bots' procedures to what stands in it: the same one for as long as it stands. */
export function DadiVudProvider({ children }: { readonly children: ReactNode }) {
  const [value] = useState(() => {
    const client = createDadiVudTRPCClient()
    return { client, procedures: createTRPCOptionsProxy<BotRouter>({ client, queryClient }) }
  })
  return <DadiVudContext value={value}>{children}</DadiVudContext>
}
