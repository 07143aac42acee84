import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

export interface MenuRowProps {
  readonly id: string
  /** In the whole list, of which only the beginning may be drawn. */
  readonly place: { readonly number: number; readonly of: number }
  readonly isActive: boolean
  readonly onPoint: () => void
  readonly onChoose: () => void
  readonly children: ReactNode
}

/** One thing of a list that stands at the text. The focus stays in the text: a press must not take it. */
export function MenuRow({ id, place, isActive, onPoint, onChoose, children }: MenuRowProps) {
  return (
    <div
      ref={(element) => {
        if (isActive) element?.scrollIntoView({ block: "nearest" })
      }}
      id={id}
      role="option"
      aria-selected={isActive}
      aria-posinset={place.number}
      aria-setsize={place.of}
      onPointerMove={() => !isActive && onPoint()}
      onMouseDown={(event) => event.preventDefault()}
      onClick={onChoose}
      className={cn("rounded-control px-1 py-0.5 text-ui-sm", isActive && "bg-state-hover")}
    >
      {children}
    </div>
  )
}
