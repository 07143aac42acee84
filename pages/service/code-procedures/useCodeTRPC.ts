import { createContext, useContext } from "react"
import type { CodeProcedures } from "./CodeProcedures.ts"

/** Stands around whatever speaks to the code service. */
export const CodeProceduresContext = createContext<CodeProcedures | null>(null)

/** Null where the page has no way to the code service. */
export const useCodeTRPC = (): CodeProcedures | null => useContext(CodeProceduresContext)
