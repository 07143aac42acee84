/*
 * Hands the bot client and the procedures made for it down the component tree through one context,
 * with a hook for each.
 */
import { createContext, useContext } from "react"
import type { DadiVudProcedures } from "./createDadiVudProcedures.ts"
import type { DadiVudClient } from "./createDadiVudTRPCClient.ts"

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
  // Throwing here lets both hooks promise a value, so their callers needn't check for null.
  if (!value) throw new Error("What shows bots needs a DadiVudProvider around it")
  return value
}
