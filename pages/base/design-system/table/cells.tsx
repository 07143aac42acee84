import type { ReactNode } from "react"
import { SivoTextTruncator } from "../text/SivoTextTruncator.tsx"
import { SivoTypographySpan } from "../text/SivoTypography.tsx"

/** Stands where a cell has nothing to show. */
export function SivoEmptyCell() {
  return <span className="text-subtle">–</span>
}

export interface SivoInternalCellContainerProps {
  /** Before the content: an icon, an avatar. */
  readonly leading?: ReactNode
  readonly leadingSize?: "lead" | undefined
  readonly children?: ReactNode
}

export function SivoInternalCellContainer({
  leading,
  leadingSize,
  children
}: SivoInternalCellContainerProps) {
  return (
    <span className="flex min-w-0 items-center gap-2">
      {leading && (
        <span
          className={leadingSize === "lead" ? "flex min-w-6 shrink-0 justify-center" : "shrink-0"}
        >
          {leading}
        </span>
      )}
      {children}
    </span>
  )
}

export interface SivoLeadCellProps {
  readonly leading?: ReactNode
  readonly children?: ReactNode
}

/** What a row is about. */
export function SivoLeadCell({ leading, children }: SivoLeadCellProps) {
  return (
    <SivoTypographySpan weight="medium" className="block w-full min-w-0">
      <SivoInternalCellContainer leading={leading} leadingSize="lead">
        {typeof children === "string" ? (
          <SivoTextTruncator tag="span" className="min-w-0">
            {children}
          </SivoTextTruncator>
        ) : (
          (children ?? <SivoEmptyCell />)
        )}
      </SivoInternalCellContainer>
    </SivoTypographySpan>
  )
}

/** Its digits are all as wide, so that the numbers of a column stand below each other. */
export function SivoNumberCell({ children }: { readonly children?: ReactNode }) {
  return (
    <span className="block w-full overflow-x-clip text-end text-ellipsis whitespace-nowrap tabular-nums">
      {children ?? <SivoEmptyCell />}
    </span>
  )
}
