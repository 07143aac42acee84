/*
 * Measures what the kit's components cost on top of plain elements, by mounting the same list of
 * rows in two ways. One row is built from the kit, the other from bare elements with ready class
 * names. Both go through the same timing function, and the page offers one global function for
 * each, which returns milliseconds.
 */
import type { ComponentType } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { IconFile } from "../icons/files.tsx"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoTypographySpan } from "../text/SivoTypography.tsx"
import { typographyVariants } from "../text/typographyVariants.ts"
import "../styles.css"

interface RowProps {
  readonly label: string
  readonly detail: string
}

function KitRow({ label, detail }: RowProps) {
  return (
    <SivoFlex alignItems="center" gap={1.5} paddingX="sm" className="h-7">
      <IconFile size={16} />
      <SivoTypographySpan size="sm" truncate className="flex-1">
        {label}
      </SivoTypographySpan>
      <SivoTypographySpan size="xs" variant="subtle">
        {detail}
      </SivoTypographySpan>
    </SivoFlex>
  )
}

/**
 * Worked out once when the module loads, so the plain rows carry no cost for computing variants
 * while the clock runs.
 */
const labelClass = typographyVariants({ size: "sm", truncate: true, className: "flex-1" })
const detailClass = typographyVariants({ size: "xs", variant: "subtle" })
const line = {
  fill: "none",
  stroke: "currentColor",
  strokeWidth: "2",
  strokeLinecap: "square",
  strokeMiterlimit: "10"
} as const

/** The elements that `KitRow` draws, written out. */
function PlainRow({ label, detail }: RowProps) {
  return (
    <div className="flex h-7 items-center gap-1.5 px-2">
      <svg data-icon="" viewBox="0 0 24 24" width={16} height={16}>
        <path {...line} data-color="color-2" d="M6 4h8l4 4v12H6z" />
        <path {...line} d="M13 4v5h5" />
      </svg>
      <span className={labelClass}>{label}</span>
      <span className={detailClass}>{detail}</span>
    </div>
  )
}

/** The milliseconds that React takes to mount 1,000 rows. */
function mountRows(Row: ComponentType<RowProps>): number {
  const root = createRoot(document.getElementById("root")!)
  const start = performance.now()
  // Makes React render and commit before the next line. Without it, render would just schedule the
  // work and the clock would stop too early.
  flushSync(() =>
    root.render(
      Array.from({ length: 1000 }, (_, index) => (
        <Row key={index} label={`Notes of week ${index}.md`} detail={`${index} KB`} />
      ))
    )
  )
  const duration = performance.now() - start
  // Comes after the duration is read, so the removal is not counted, and leaves the container free
  // for the next run's root.
  flushSync(() => root.unmount())
  return duration
}

Object.assign(globalThis, {
  mountKitRows: () => mountRows(KitRow),
  mountPlainRows: () => mountRows(PlainRow)
})
