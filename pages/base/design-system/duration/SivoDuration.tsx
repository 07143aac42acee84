/*
 * Writes a duration in the locale of the surrounding texts context. The `format` picks a function
 * from a table whose entries take the same value and locale, so a new format needs just one more
 * entry.
 */
import { useContext, type HTMLAttributes } from "react"
import { SivoTextsContext } from "../texts/useUiTranslations.ts"
import { formatCompact, formatDetailed } from "./formatDuration.ts"

const formats = {
  /** As short as can be: "3d". */
  badge: (value: number, locale: string) => formatCompact(value, locale, "narrow"),
  // 90 minutes give "2 hours" here in English, because the unit is rounded; `detailed` gives "1 hr
  // 30 min".
  compact: (value: number, locale: string) => formatCompact(value, locale, "long"),
  detailed: formatDetailed
} as const

export interface SivoDurationProps extends Omit<HTMLAttributes<HTMLElement>, "children"> {
  /** In milliseconds. */
  readonly value: number
  readonly format?: keyof typeof formats | undefined
  readonly tag?: "span" | "p" | "div" | undefined
}

export function SivoDuration({
  value,
  format = "compact",
  tag: Element = "span",
  ...elementProps
}: SivoDurationProps) {
  const { locale } = useContext(SivoTextsContext)
  return <Element {...elementProps}>{formats[format](value, locale)}</Element>
}
