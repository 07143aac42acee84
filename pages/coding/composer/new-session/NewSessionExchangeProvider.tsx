import { createContext, useContext, useMemo, useState, type ReactNode } from "react"
import type { NewSessionRequest } from "../../session/index.ts"

/** What only the composer knows of a first message. */
export interface PendingExchange {
  /** Until the service has made the session. */
  readonly sessionId: string
  readonly entered: Pick<NewSessionRequest, "attachments" | "optimisticContent">
}

interface NewSessionExchange {
  /** From the composer that has begun the session, for the page that shows it. */
  readonly pendingExchange: PendingExchange | null
  readonly beginExchange: (exchange: PendingExchange) => void
  readonly consumeExchange: () => void
}

const NewSessionExchangeContext = createContext<NewSessionExchange | null>(null)

export function NewSessionExchangeProvider({ children }: { readonly children: ReactNode }) {
  const [pendingExchange, setPendingExchange] = useState<PendingExchange | null>(null)
  const [operations] = useState(() => ({
    beginExchange: (exchange: PendingExchange) => setPendingExchange(exchange),
    consumeExchange: () => setPendingExchange(null)
  }))
  const value = useMemo(() => ({ pendingExchange, ...operations }), [pendingExchange, operations])
  return <NewSessionExchangeContext value={value}>{children}</NewSessionExchangeContext>
}

/** Null where nobody shows sessions before they are made. */
export const useNewSessionExchange = (): NewSessionExchange | null =>
  useContext(NewSessionExchangeContext)
