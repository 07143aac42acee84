import type { ReactNode, Ref } from "react"
import { cn } from "../../../base/design-system/index.ts"

/** Both columns, side by side where there is room. Their widths follow its own, not the window's. */
export const InboxFrame = ({ children }: { readonly children: ReactNode }) => (
  <div
    data-testid="oska-inbox-page"
    className="@container/inbox flex min-h-0 w-full flex-1 select-text *:[scrollbar-width:thin]"
  >
    {children}
  </div>
)

export interface ListColumnProps {
  /** Where there is room for one column, a card stands in its place. */
  readonly isHidden: boolean
  readonly children: ReactNode
}

export const ListColumn = ({ isHidden, children }: ListColumnProps) => (
  <div
    className={cn(
      "w-full shrink-0 overflow-x-clip overflow-y-auto px-3 pt-4 pb-8 [scrollbar-gutter:stable]",
      "border-default @min-[55rem]/inbox:w-[25rem] @min-[55rem]/inbox:border-e",
      "@min-[72rem]/inbox:w-[31rem]",
      isHidden && "@max-[55rem]/inbox:hidden"
    )}
  >
    {children}
  </div>
)

export interface CardColumnProps {
  /** A card, or what will be one. */
  readonly isOpen: boolean
  readonly ref: Ref<HTMLDivElement>
  readonly children: ReactNode
}

export const CardColumn = ({ isOpen, ref, children }: CardColumnProps) => (
  <div
    ref={ref}
    className={cn(
      "min-w-0 flex-1 overflow-x-clip overflow-y-auto px-4 py-6 [scrollbar-gutter:stable]",
      !isOpen && "@max-[55rem]/inbox:hidden"
    )}
  >
    <div className="mx-auto flex min-h-full max-w-[calc(var(--measure)+2*var(--hang))] flex-col">
      {children}
    </div>
  </div>
)
