import {
  getResponsiveClassNames,
  responsiveBreakpoints,
  type Breakpoint,
  type ClassMap,
  type ResponsiveValue
} from "./responsive.ts"

// Tailwind finds class names by reading the sources, but these are put together here. So
// styles/layout-classes.css lists them once more; a test compares the two.

const spacingSteps = [0, 0.5, 0.75, 1, 1.5, 2, 2.5, 3, 4, 5, 6, 8, 10] as const
const spacing = Object.fromEntries(spacingSteps.map((step) => [step, String(step)]))
const paddings = { xs: "1", sm: "2", md: "3", lg: "4", xl: "6" }
const alignments = { start: "start", center: "center", end: "end" }

export type SpacingStep = (typeof spacingSteps)[number]
export type PaddingSize = keyof typeof paddings
export type Alignment = keyof typeof alignments

export const alignItemsClasses = classMap("items", alignments)
export const justifyItemsClasses = classMap("justify-items", alignments)
export const justifyContentClasses = classMap("justify", { ...alignments, between: "between" })
export const gapClasses = classMap("gap", spacing)
export const gapXClasses = classMap("gap-x", spacing)
export const gapYClasses = classMap("gap-y", spacing)
export const widthClasses = classMap("w", { full: "full", auto: "auto" })
export const maxWidthClasses = classMap("max-w", { full: "full", measure: "measure" })
export const paddingClasses = classMap("p", paddings)
export const paddingXClasses = classMap("px", paddings)
export const paddingYClasses = classMap("py", paddings)
export const flexClasses = classMap("flex", { 1: "1" })
export const shrinkClasses = classMap("shrink", { 0: "0", 1: "1" })
/** Direction and wrapping, whose values need no prop name to tell them apart. */
export const responsiveClassMap = classMap("flex", {
  row: "row",
  column: "col",
  "column-reverse": "col-reverse",
  wrap: "wrap",
  nowrap: "nowrap"
})

const trackCounts = Object.fromEntries(
  Array.from({ length: 12 }, (_, index) => [index + 1, String(index + 1)])
)
export const gridColumnsClasses = classMap("grid-cols", trackCounts)
export const gridRowsClasses = classMap("grid-rows", trackCounts)
export const gridColumnsVariableClasses = variableClasses("grid-cols", "--grid-columns")
export const gridRowsVariableClasses = variableClasses("grid-rows", "--grid-rows")

/** What flex and grid containers have in common. */
export interface LayoutProps {
  readonly alignItems?: ResponsiveValue<Alignment> | undefined
  readonly gap?: ResponsiveValue<SpacingStep> | undefined
  readonly gapX?: ResponsiveValue<SpacingStep> | undefined
  readonly gapY?: ResponsiveValue<SpacingStep> | undefined
  readonly width?: ResponsiveValue<"full" | "auto"> | undefined
  readonly maxWidth?: ResponsiveValue<"full" | "measure"> | undefined
  readonly padding?: ResponsiveValue<PaddingSize> | undefined
  readonly paddingX?: ResponsiveValue<PaddingSize> | undefined
  readonly paddingY?: ResponsiveValue<PaddingSize> | undefined
}

export function getLayoutClassNames({
  alignItems,
  gap,
  gapX,
  gapY,
  width,
  maxWidth,
  padding,
  paddingX,
  paddingY
}: LayoutProps): (string | undefined)[] {
  return [
    getResponsiveClassNames(alignItems, alignItemsClasses),
    getResponsiveClassNames(gap, gapClasses),
    getResponsiveClassNames(gapX, gapXClasses),
    getResponsiveClassNames(gapY, gapYClasses),
    getResponsiveClassNames(width, widthClasses),
    getResponsiveClassNames(maxWidth, maxWidthClasses),
    getResponsiveClassNames(padding, paddingClasses),
    getResponsiveClassNames(paddingX, paddingXClasses),
    getResponsiveClassNames(paddingY, paddingYClasses)
  ]
}

/** For containers: the classes of their layout props, and the props that are left. */
export function splitLayoutProps<Props extends LayoutProps>({
  alignItems,
  gap,
  gapX,
  gapY,
  width,
  maxWidth,
  padding,
  paddingX,
  paddingY,
  ...otherProps
}: Props) {
  const layoutClassNames = getLayoutClassNames({
    alignItems,
    gap,
    gapX,
    gapY,
    width,
    maxWidth,
    padding,
    paddingX,
    paddingY
  })
  return { layoutClassNames, otherProps }
}

function classMap(utility: string, suffixes: Readonly<Record<string, string>>): ClassMap {
  return Object.fromEntries(
    Object.entries(suffixes).map(([value, suffix]) => [
      value,
      atBreakpoints(() => `${utility}-${suffix}`)
    ])
  )
}

/** Classes that read the style property of their breakpoint, such as `--grid-columns-md`. */
function variableClasses(utility: string, property: string): Readonly<Record<Breakpoint, string>> {
  return atBreakpoints((breakpoint) => `${utility}-(${property}-${breakpoint})`)
}

function atBreakpoints(
  className: (breakpoint: Breakpoint) => string
): Readonly<Record<Breakpoint, string>> {
  const classes = responsiveBreakpoints.map((breakpoint) => [
    breakpoint,
    breakpoint === "xs" ? className(breakpoint) : `${breakpoint}:${className(breakpoint)}`
  ])
  return Object.fromEntries(classes) as Record<Breakpoint, string>
}
