import { createContext, useContext, useMemo, type ReactNode } from "react"
import type { MessageReference } from "#shared/records/chat/index.ts"

interface References {
  /** Null when there are no sources. */
  readonly references: readonly MessageReference[] | null
}

const ReferencesContext = createContext<References>({ references: null })

export function ReferencesProvider({
  references,
  children
}: References & { readonly children: ReactNode }) {
  const value = useMemo(() => ({ references }), [references])
  return <ReferencesContext value={value}>{children}</ReferencesContext>
}

/** The sources that the citations around here name. */
export function useReferences(): References {
  return useContext(ReferencesContext)
}
