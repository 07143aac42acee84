import { createContext, useContext, type ReactNode } from "react"

/** Lets people quote what a card says, in the page's own way. */
export const QuoteHostContext = createContext<((message: ReactNode) => ReactNode) | null>(null)

/** What a card says. Where nothing can be quoted it stands there as it is. */
export function Quotable({ children }: { readonly children: ReactNode }) {
  const makeQuotable = useContext(QuoteHostContext)
  return makeQuotable ? makeQuotable(children) : children
}
