import type { CSSProperties, HTMLAttributes } from "react"
import { cn } from "../kit/cn.ts"

export interface SivoTextTruncatorProps extends HTMLAttributes<HTMLElement> {
  readonly tag?: "span" | "p" | "div" | undefined
  readonly lines?: number | undefined
}

/** Text cut with an ellipsis to one line, or to as many as `lines` says. */
export function SivoTextTruncator({
  tag: Element = "span",
  lines = 1,
  className,
  style,
  ...elementProps
}: SivoTextTruncatorProps) {
  const isOneLine = lines === 1
  return (
    <Element
      {...elementProps}
      className={cn(isOneLine ? "block min-w-0 truncate" : "line-clamp-(--lines)", className)}
      style={isOneLine ? style : ({ "--lines": lines, ...style } as CSSProperties)}
    />
  )
}
