import type { ReactNode } from "react"

interface TitleButtonProps {
  readonly onClick: () => void
  readonly children: ReactNode
}

/** A row's title that leads to a place in the app. */
export const TitleButton = ({ onClick, children }: TitleButtonProps) => (
  <button
    type="button"
    onClick={onClick}
    className="max-w-full truncate text-start hover:text-default hover:underline hover:underline-offset-2"
  >
    {children}
  </button>
)
