import type { ReactNode } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import { IconArrowUp } from "../icons/arrows.ts"
import { cn } from "../kit/cn.ts"
import { SivoGrid } from "../layout/SivoGrid.tsx"
import { SivoTypographyP } from "../text/SivoTypography.tsx"

const MOSAIC_SHADES = [
  "bg-basic-orange-accent/5",
  "bg-basic-orange-accent/15",
  "bg-basic-orange-accent/25",
  "bg-basic-orange-accent/40"
] as const

/** A digit for each square, row after row: its shade. */
const MOSAIC = [
  "01002100103010",
  "02310200021302",
  "10013002100120",
  "00200130020103",
  "02100010031002"
].join("")

export interface TryPromptBannerProps {
  /** The prompt that is offered, or a line about it. */
  readonly children: ReactNode
  readonly actionLabel: string
  readonly onTry: () => void
  readonly className?: string | undefined
}

export function TryPromptBanner({ children, actionLabel, onTry, className }: TryPromptBannerProps) {
  return (
    <div
      className={cn(
        "relative isolate flex items-center gap-4 overflow-clip rounded-card-md bg-card py-3 ps-4 pe-3 ring-1 ring-default",
        className
      )}
    >
      <SivoGrid
        aria-hidden
        columns="repeat(14, 1fr)"
        className="absolute inset-y-0 end-0 -z-10 aspect-14/5"
      >
        {Array.from(MOSAIC).map((shade, index) => (
          // oxlint-disable-next-line react/no-array-index-key -- the squares never change
          <span key={index} className={MOSAIC_SHADES[Number(shade)]} />
        ))}
      </SivoGrid>
      <SivoTypographyP size="sm" className="min-w-0 flex-1">
        {children}
      </SivoTypographyP>
      <SivoButton variant="secondary" icon={IconArrowUp} onClick={onTry}>
        {actionLabel}
      </SivoButton>
    </div>
  )
}
