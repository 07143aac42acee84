import type { TRPCOptionsProxy } from "@trpc/tanstack-react-query"
import { createContext, useContext } from "react"
import type { BotRouter } from "#shared/service/bots/botContract.ts"
import type { DadiVudClient } from "./createDadiVudTRPCClient.ts"

/** What pages ask about bots: options for queries and changes, and the keys of their copies. */
export type DadiVudProcedures = TRPCOptionsProxy<BotRouter>

interface DadiVudContextValue {
  readonly client: DadiVudClient
  readonly procedures: DadiVudProcedures
}

export const DadiVudContext = createContext<DadiVudContextValue | null>(null)

export const useDadiVudTRPC = (): DadiVudProcedures => useDadiVud().procedures

/** For calls whose answers nobody keeps. */
export const useDadiVudClient = (): DadiVudClient => useDadiVud().client

function useDadiVud(): DadiVudContextValue {
  const value = useContext(DadiVudContext)
  if (!value) throw new Error("What shows bots needs a DadiVudProvider around it")
  return value
}
