/*
 * Draws how much of a total is reached by sliding a full-width bar back by the missing share. A
 * value above the total counts as its own maximum, so the bar stops at full.
 */
import { Progress } from "radix-ui"
import type { CSSProperties } from "react"
import { cn } from "../kit/cn.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

export interface SivoWendleProgressBarProps {
  readonly value: number
  /** At or above it the bar is full. */
  readonly total: number
  readonly className?: string | undefined
}

export function SivoWendleProgressBar({ value, total, className }: SivoWendleProgressBarProps) {
  const t = useUiTranslations("Ui.components.progressBar")
  const max = Math.max(total, value)
  // With 30 of 120 this gives 0.75, a shift of 75%. When both are 0 it gives 1, an empty bar,
  // without dividing by zero.
  const missing = max > 0 ? (max - value) / max : 1
  return (
    <Progress.Root
      value={value}
      max={max > 0 ? max : 100}
      aria-label={t("label")}
      className={cn("h-1 w-full overflow-clip rounded-full bg-(--border-darker)", className)}
    >
      <Progress.Indicator
        className="size-full -translate-x-(--missing) bg-primary transition-transform duration-base rtl:translate-x-(--missing)"
        style={{ "--missing": `${missing * 100}%` } as CSSProperties}
      />
    </Progress.Root>
  )
}
