import type { CSSProperties } from "react"

/** From the narrowest window up. `xs` is the base; the others begin at 40, 48, 64, 80 and 96 rem. */
export const responsiveBreakpoints = ["xs", "sm", "md", "lg", "xl", "2xl"] as const

export type Breakpoint = (typeof responsiveBreakpoints)[number]

/** One value for every width, or one from each breakpoint on. */
export type ResponsiveValue<Value> = Value | { readonly [At in Breakpoint]?: Value | undefined }

/** For each value of a prop the class that applies it at each breakpoint. */
export type ClassMap = Readonly<Record<string, Readonly<Record<Breakpoint, string>>>>

function isResponsiveProp<Value extends string | number | boolean>(
  value: ResponsiveValue<Value>
): value is { readonly [At in Breakpoint]?: Value | undefined } {
  return typeof value === "object"
}

export function getResponsiveClassNames(
  value: ResponsiveValue<string | number | boolean> | null | undefined,
  classMap: ClassMap
): string | undefined {
  if (value === undefined || value === null) return undefined
  if (!isResponsiveProp(value)) return classMap[String(value)]?.xs
  return joined(
    responsiveBreakpoints.map((breakpoint) => classMap[String(value[breakpoint])]?.[breakpoint])
  )
}

/**
 * For props whose common values have a class of their own and whose free values, such as a column
 * template, go into a style property that a class reads.
 */
export function getNamedOrVariableClassNamesAndStyle(
  value: ResponsiveValue<string | number> | null | undefined,
  namedClasses: ClassMap,
  variableClasses: Readonly<Record<Breakpoint, string>>,
  cssVariablePrefix: `--${string}`
): { readonly className?: string | undefined; readonly style?: CSSProperties | undefined } {
  if (value === undefined || value === null) return {}
  const values = isResponsiveProp(value) ? value : { xs: value }
  const classes: (string | undefined)[] = []
  const style: Record<string, string> = {}
  for (const breakpoint of responsiveBreakpoints) {
    const item = values[breakpoint]
    if (item === undefined || item === null) continue
    const named = namedClasses[String(item)]
    if (!named) style[`${cssVariablePrefix}-${breakpoint}`] = String(item)
    classes.push((named ?? variableClasses)[breakpoint])
  }
  return {
    className: joined(classes),
    style: Object.keys(style).length > 0 ? style : undefined
  }
}

function joined(classes: readonly (string | undefined)[]): string | undefined {
  return classes.filter(Boolean).join(" ") || undefined
}
