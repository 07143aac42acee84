import { useState, type ReactNode } from "react"
import { ShareAddView } from "./ShareAddView.tsx"
import { ShareDefaultView } from "./ShareDefaultView.tsx"

export interface ShareDiscoveryContentProps {
  /** Below the list of those who have access. */
  readonly footer?: ReactNode
}

/** With whom a thing is shared, and the way to share it with more. Reads a `ShareDataProvider`. */
export function ShareDiscoveryContent({ footer }: ShareDiscoveryContentProps) {
  const [view, setView] = useState<"share" | "add">("share")
  const [hasAdded, setHasAdded] = useState(false)
  if (view === "add") return <ShareAddView onBack={() => setView("share")} />
  return (
    <ShareDefaultView
      hasFocus={hasAdded}
      footer={footer}
      onSearchClick={() => {
        setHasAdded(true)
        setView("add")
      }}
    />
  )
}
