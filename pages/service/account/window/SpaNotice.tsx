import type { ReactNode } from "react"
import { WindowShell } from "./WindowShell.tsx"

/** A few words in the middle of an otherwise empty window. */
export function SpaNotice({ children }: { readonly children: ReactNode }) {
  return <WindowShell className="text-center text-ui-sm text-subtle">{children}</WindowShell>
}
