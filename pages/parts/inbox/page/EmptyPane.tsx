/*
 * Fills the space where a list or a card would stand: grey bars while loading, otherwise a title
 * and a description from the shell's copy. `EmptyPane` chooses between the two for the card
 * column, and `InboxEmpty` also serves inside the list. The text comes from context, so
 * `InboxEmpty` must be drawn under a provider of that copy.
 */
import type { ReactNode } from "react"
import { cn, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useInboxShellCopy } from "./inboxCopy.ts"

export interface InboxEmptyProps {
  readonly kind: "clear" | "no_match"
  /** The page's own picture for an inbox with nothing in it. */
  readonly look: ReactNode
  /**
   * In the pane, automatic margins centre it in the column's full height; in the list it has only
   * fixed padding.
   */
  readonly place: "list" | "pane"
}

export function InboxEmpty({ kind, look, place }: InboxEmptyProps) {
  const copy = useInboxShellCopy()
  const { title, description } = kind === "clear" ? copy.clear : copy.noMatch
  return (
    <div
      className={cn(
        "flex flex-col items-center gap-1 px-4 text-center text-balance",
        place === "pane" ? "m-auto" : "py-10"
      )}
    >
      {kind === "clear" && <div className="mb-3">{look}</div>}
      <p className="text-ui-md font-medium">{title}</p>
      <p className="text-ui-sm text-muted">{description}</p>
    </div>
  )
}

export interface EmptyPaneProps {
  readonly empty: { readonly kind: "loading" | "clear" | "no_match" }
  readonly look: ReactNode
}

/** Beside the list while no card is open. */
export const EmptyPane = ({ empty, look }: EmptyPaneProps) =>
  empty.kind === "loading" ? (
    <PaneLoading />
  ) : (
    <InboxEmpty kind={empty.kind} look={look} place="pane" />
  )

export const PaneLoading = () => (
  <div aria-busy data-testid="oska-inbox-pane-loading" className="grid gap-4 px-hang pt-3">
    <SivoSkeleton className="h-3 w-2/5" />
    <SivoSkeleton className="h-3 w-4/5" />
    <SivoSkeleton className="h-3 w-3/5" />
  </div>
)
