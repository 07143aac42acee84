import { createContext, useContext, useState, type ReactNode } from "react"

/** What the home takes to a bot's page: a first message, and whatever belongs to it. */
export interface HomeKivetHandoff extends Readonly<Record<string, unknown>> {
  readonly botId: string
}

interface HandoffStore {
  /** In place of one that nobody has taken. Gives its id. */
  readonly begin: (handoff: HomeKivetHandoff) => string
  /** Once, and only for that bot. */
  readonly take: (id: string, botId: string) => HomeKivetHandoff | undefined
}

const HandoffContext = createContext<HandoffStore | null>(null)

export function HomeKivetHandoffProvider({ children }: { readonly children: ReactNode }) {
  const [store] = useState(createHandoffStore)
  return <HandoffContext value={store}>{children}</HandoffContext>
}

export function useHomeKivetHandoff(): HandoffStore {
  const store = useContext(HandoffContext)
  if (!store) throw new Error("A hand-off to a bot needs a HomeKivetHandoffProvider around it")
  return store
}

export function createHandoffStore(): HandoffStore {
  let pending: { readonly id: string; readonly handoff: HomeKivetHandoff } | null = null
  return {
    begin(handoff) {
      const id = crypto.randomUUID()
      pending = { id, handoff }
      return id
    },
    take(id, botId) {
      if (pending?.id !== id || pending.handoff.botId !== botId) return undefined
      const { handoff } = pending
      pending = null
      return handoff
    }
  }
}
