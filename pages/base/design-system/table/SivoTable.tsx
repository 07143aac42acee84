import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"

// A table has many cells: their classes are plain texts, joined only where a caller adds some.

const withOwn = (classes: string, className: string | undefined): string =>
  className ? cn(classes, className) : classes

export function SivoTableHeader({ className, ...elementProps }: ComponentProps<"thead">) {
  const classes = "bg-muted text-xs text-default [&_tr]:border-b"
  return <thead {...elementProps} className={withOwn(classes, className)} />
}

export function SivoTableBody({ className, ...elementProps }: ComponentProps<"tbody">) {
  const classes = "[&_tr:last-child:not(:only-child)]:border-b-0"
  return <tbody {...elementProps} className={withOwn(classes, className)} />
}

/** Answers the pointer only where a press does something. */
export function SivoTableRow({ className, ...elementProps }: ComponentProps<"tr">) {
  const isPressable = Boolean(elementProps.onClick ?? elementProps.onClickCapture)
  const classes = isPressable ? pressableRowClasses : rowClasses
  return <tr {...elementProps} className={withOwn(classes, className)} />
}

// Colours come at once and fade when they go.
const rowClasses =
  "border-b border-default transition-colors duration-150 data-[state=selected]:bg-state-selected data-[state=selected]:duration-0"
const pressableRowClasses = `${rowClasses} hover:bg-state-hover hover:duration-0`

export function SivoTableHead({ className, ...elementProps }: ComponentProps<"th">) {
  const classes = "h-10 p-2 text-start align-middle font-medium"
  return <th scope="col" {...elementProps} className={withOwn(classes, className)} />
}

export function SivoTableCell({ className, ...elementProps }: ComponentProps<"td">) {
  return <td {...elementProps} className={withOwn("p-2 align-middle", className)} />
}
