import type { TRPCOptionsProxy } from "@trpc/tanstack-react-query"
import { createContext, useContext } from "react"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import type { CodeClient } from "./client/createCodeClient.ts"

/** What pages ask of coding: options for queries and changes, and the keys of their copies. */
export type CodeProcedures = TRPCOptionsProxy<CodeRouter>

interface CodeClientValue {
  readonly client: CodeClient
  readonly procedures: CodeProcedures
}

export const CodeClientContext = createContext<CodeClientValue | null>(null)
/** Stands around whatever may speak to the code service, and also be without it. */
export const CodeProceduresContext = createContext<CodeProcedures | null>(null)

export const useCodeTRPC = (): CodeProcedures => useCodeClientValue().procedures

/** For calls whose answers nobody keeps. */
export const useCodeTRPCClient = (): CodeClient => useCodeClientValue().client

/** Null where the page has no way to the code service. */
export const useOptionalCodeTRPC = (): CodeProcedures | null => useContext(CodeProceduresContext)

function useCodeClientValue(): CodeClientValue {
  const value = useContext(CodeClientContext)
  if (!value) throw new Error("The code procedures need a CodeTRPCProvider around them")
  return value
}
