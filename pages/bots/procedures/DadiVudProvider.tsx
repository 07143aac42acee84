import { useContext, useState, type ReactNode } from "react"
import { reportSkewTo } from "#shared/records/bots/readEach.ts"
import { captureMessage } from "../../base/telemetry/index.ts"
import { queryClient } from "../../service/query/index.ts"
import { createDadiVudProcedures, type DadiVudProcedures } from "./createDadiVudProcedures.ts"
import { createDadiVudTRPCClient } from "./createDadiVudTRPCClient.ts"
import { DadiVudContext } from "./useDadiVudTRPC.ts"

/**
 * Gives the way to the bots' procedures to what stands in it: the same one for as long as it stands. Inside
 * another one it is that one's, so whatever shows bots can stand anywhere.
 */
export function DadiVudProvider({ children }: { readonly children: ReactNode }) {
  const outer = useContext(DadiVudContext)
  const [own] = useState(() => {
    const client = createDadiVudTRPCClient()
    const procedures = createDadiVudProcedures(client)
    keepListedKivetsWhileUnavailable(procedures)
    reportSkewTo(({ value }) =>
      captureMessage("A record of a bot could not be read", { level: "warning", extra: value })
    )
    return { client, procedures }
  })
  return <DadiVudContext value={outer ?? own}>{children}</DadiVudContext>
}

/** Names and faces stay known for as long as the page does, also where nobody has looked for a while. */
const keepListedKivetsWhileUnavailable = ({ kivets }: DadiVudProcedures): void =>
  queryClient.setQueryDefaults(kivets.list.queryKey(), { gcTime: Infinity })
