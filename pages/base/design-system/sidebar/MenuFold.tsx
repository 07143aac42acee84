import { useEffect, useRef, type ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import { animateFold, FOLDED_ATTRIBUTE } from "./animateFold.ts"

export interface MenuFoldProps extends Omit<ComponentProps<"div">, "ref"> {
  readonly isFolded: boolean
  readonly isAnimated?: boolean | undefined
}

/**
 * Rows that a heading folds away; its button names them with `aria-controls`. Rows take part when
 * they carry `data-fold-row-id`. The active one stays, and those with `data-shown-when-folded`.
 */
export function MenuFold({
  isFolded,
  isAnimated = true,
  className,
  ...elementProps
}: MenuFoldProps) {
  const group = useRef<HTMLDivElement>(null)
  const isAnimatedNow = useSivoStableCallback(() => isAnimated)
  useEffect(() => animateFold(group.current!, isAnimatedNow), [isAnimatedNow])
  return (
    <div
      {...{ [FOLDED_ATTRIBUTE]: isFolded ? "" : undefined }}
      {...elementProps}
      ref={group}
      className={cn("relative", className)}
    />
  )
}
