/*
 * Draws a grid container whose tracks, alignment and spacing are given as props. Columns and rows
 * each yield class names and a style, since a template can be free text; the other layout props
 * yield class names only. Both kinds are merged with the caller's own on one element.
 */
import type { HTMLAttributes, Ref } from "react"
import { cn } from "../kit/cn.ts"
import {
  flexClasses,
  gridColumnsClasses,
  gridColumnsVariableClasses,
  gridRowsClasses,
  gridRowsVariableClasses,
  justifyItemsClasses,
  shrinkClasses,
  splitLayoutProps,
  type Alignment,
  type LayoutProps
} from "../kit/layoutClasses.ts"
import {
  getNamedOrVariableClassNamesAndStyle,
  getResponsiveClassNames,
  type ResponsiveValue
} from "../kit/responsive.ts"

export interface SivoGridProps extends LayoutProps, HTMLAttributes<HTMLElement> {
  readonly as?: "div" | "span" | "ul" | "ol" | "li" | "section" | undefined
  /** A number of equal columns, or a template such as "1fr auto". */
  readonly columns?: ResponsiveValue<number | string> | undefined
  /** A number of equal rows, or a template. */
  readonly rows?: ResponsiveValue<number | string> | undefined
  readonly justifyItems?: ResponsiveValue<Alignment> | undefined
  readonly flex?: 1 | undefined
  readonly shrink?: 0 | 1 | undefined
  readonly ref?: Ref<HTMLElement> | undefined
}

export function SivoGrid(props: SivoGridProps) {
  const { layoutClassNames, otherProps } = splitLayoutProps(props)
  // `style` is taken out as well, unlike in `SivoFlex`, because it has to be merged with the
  // styles of the tracks.
  const { as, className, style, columns, rows, justifyItems, flex, shrink, ...elementProps } =
    otherProps
  const columnTracks = getNamedOrVariableClassNamesAndStyle(
    columns,
    gridColumnsClasses,
    gridColumnsVariableClasses,
    "--grid-columns"
  )
  // The variable has another name than that of the columns, so neither overwrites the other when
  // both styles are spread into one object.
  const rowTracks = getNamedOrVariableClassNamesAndStyle(
    rows,
    gridRowsClasses,
    gridRowsVariableClasses,
    "--grid-rows"
  )
  const Element = as ?? "div"
  // The caller's `className` and `style` stand last. In the style a later spread wins, so a caller
  // who sets `--grid-columns` there replaces the value made from `columns`.
  return (
    <Element
      {...(elementProps as HTMLAttributes<HTMLElement>)}
      className={cn(
        "grid",
        layoutClassNames,
        columnTracks.className,
        rowTracks.className,
        getResponsiveClassNames(justifyItems, justifyItemsClasses),
        getResponsiveClassNames(flex, flexClasses),
        getResponsiveClassNames(shrink, shrinkClasses),
        className
      )}
      style={{ ...columnTracks.style, ...rowTracks.style, ...style }}
    />
  )
}
