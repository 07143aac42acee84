import { createContext, useContext } from "react"
import type { CodeSessionProcedures } from "../sessions/sessionReads.ts"

/** Stands around whatever speaks to the code service. */
export const CodeProceduresContext = createContext<CodeSessionProcedures | null>(null)

/** Null where the page has no way to the code service. */
export const useCodeTRPC = (): CodeSessionProcedures | null => useContext(CodeProceduresContext)
